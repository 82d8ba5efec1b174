using System.Globalization;

namespace Client.Maps;

/// <summary>
/// Makes maps cheap to play: adjoining cells of ground share a few long boxes as colliders, and the cells are only drawn. Every cell stays in the
/// document for the editor.
/// </summary>
public static class TerrainMerge
{
    private const int FirstId = 14_000;
    private const int LastId = 14_999;

    /// <summary>In units, for height and width. Larger ground stays as it is.</summary>
    private const int MaxGroupSize = 639;

    /// <summary>A column's box is extended into the box above and the one below, unless it would stick out there by more than this on either side.</summary>
    private const float Overhang = 0.1f;

    /// <summary>Whether pieces with this number are ground cells.</summary>
    public static bool IsGround(int id) => id is >= FirstId and <= LastId;

    public static void Merge(Serializable.Map map)
    {
        var groups = map.objects.Where(IsPlainCell)
            .GroupBy(static cell => (cell.prefab, cell.layerIndex, cell.transform.position.x, cell.UnknownMembers))
            .Select(static cells => cells.DistinctBy(GetCell).ToArray())
            .Where(static cells => GetSpan(cells, static cell => cell.transform.position.y) <= MaxGroupSize
                && GetSpan(cells, static cell => cell.transform.position.z) <= MaxGroupSize);
        var mergedCells = new HashSet<Serializable.MapObject>(ReferenceEqualityComparer.Instance);
        foreach (var cells in groups.ToArray())
        {
            new CellGroup(cells, mergedCells, map.colliders).MergeCells();
        }
        map.terrain.AddRange(map.objects.Where(mergedCells.Contains));
        map.objects.RemoveAll(mergedCells.Contains);
    }

    /// <summary>Whether a piece is a ground cell in the grid, neither turned nor stretched. All others keep their own colliders.</summary>
    private static bool IsPlainCell(Serializable.MapObject piece) =>
        int.TryParse(piece.prefab, CultureInfo.InvariantCulture, out var id) && IsGround(id)
        && (Vector3)piece.transform.rotation == Vector3.zero && (Vector3)piece.transform.scale == Vector3.one
        && IsInGrid(piece.transform.position.y) && IsInGrid(piece.transform.position.z);

    private static bool IsInGrid(float position) => MathF.Abs(position - MathF.Floor(position) - 0.5f) < 0.01f;

    private static (int Row, int Column) GetCell(Serializable.MapObject piece) =>
        ((int)MathF.Floor(piece.transform.position.y), (int)MathF.Floor(piece.transform.position.z));

    private static float GetSpan(Serializable.MapObject[] cells, Func<Serializable.MapObject, float> position) => cells.Max(position) - cells.Min(position) + 1;

    /// <summary>
    /// The cells of one kind on one layer, at the same depth. First rows become long boxes, then neighbors in a column merge; a box belongs to the column of
    /// its middle.
    /// </summary>
    private sealed class CellGroup(Serializable.MapObject[] cells, HashSet<Serializable.MapObject> mergedCells, List<Serializable.MapObject> boxes)
    {
        private readonly Dictionary<(int Row, int Column), Serializable.MapObject> _grid = cells.ToDictionary(GetCell);

        public void MergeCells()
        {
            foreach (var row in GetRuns(static position => position.Row, static position => position.Column))
            {
                if (row.Length > 1)
                {
                    var box = Copy(row[0]);
                    box.transform.position = (row[0].transform.position + row[^1].transform.position) / 2;
                    box.transform.scale.z = row.Length;
                    MoveToMerged(row);
                    _grid.Add(GetCell(box), box);
                }
            }
            foreach (var column in GetRuns(static position => position.Column, static position => position.Row))
            {
                Stack(column);
            }
        }

        /// <summary>Merges a column of cells and long boxes into one box, as wide as the narrowest of them.</summary>
        private void Stack(Serializable.MapObject[] column)
        {
            var narrowest = column.MinBy(static part => part.transform.scale.z)!;
            var hasBoxBelow = HasWideNeighbor(column[0], -1, narrowest);
            var hasBoxAbove = HasWideNeighbor(column[^1], 1, narrowest);
            var height = column.Length + (hasBoxBelow ? 1 : 0) + (hasBoxAbove ? 1 : 0);
            if (height > 1 || narrowest.transform.scale.z > 1)
            {
                var box = Copy(column[0]);
                box.transform.position = new Vector3(
                    column[0].transform.position.x,
                    (column[0].transform.position.y + column[^1].transform.position.y - (hasBoxBelow ? 1 : 0) + (hasBoxAbove ? 1 : 0)) / 2,
                    narrowest.transform.position.z);
                box.transform.scale = new Vector3(1, height, narrowest.transform.scale.z);
                boxes.Add(box);
                MoveToMerged(column.Where(static part => part.transform.scale.z == 1));
            }
            // Rows that are wider than the stack keep their own boxes.
            boxes.AddRange(column.Where(part => part.transform.scale.z > narrowest.transform.scale.z));
        }

        /// <summary>Whether the next row has a box that is wide enough for the stack to reach into, so that fighters don't trip over the seam.</summary>
        private bool HasWideNeighbor(Serializable.MapObject end, int step, Serializable.MapObject narrowest)
        {
            var row = GetCell(end).Row + step;
            var (position, half) = (end.transform.position.z, narrowest.transform.scale.z / 2 - Overhang);
            return _grid.Any(other => other.Key.Row == row
                && other.Value.transform.position.z - other.Value.transform.scale.z / 2 <= position - half
                && other.Value.transform.position.z + other.Value.transform.scale.z / 2 >= position + half);
        }

        private void MoveToMerged(IEnumerable<Serializable.MapObject> merged)
        {
            foreach (var cell in merged)
            {
                mergedCells.Add(cell);
                _grid.Remove(GetCell(cell));
            }
        }

        /// <summary>Groups of cells without a gap between them, line by line.</summary>
        private List<Serializable.MapObject[]> GetRuns(Func<(int Row, int Column), int> line, Func<(int Row, int Column), int> along)
        {
            var runs = new List<List<KeyValuePair<(int Row, int Column), Serializable.MapObject>>>();
            foreach (var cell in _grid.OrderBy(cell => line(cell.Key)).ThenBy(cell => along(cell.Key)))
            {
                if (runs.Count > 0 && runs[^1][^1].Key is var last && line(last) == line(cell.Key) && along(last) + 1 == along(cell.Key))
                {
                    runs[^1].Add(cell);
                }
                else
                {
                    runs.Add([cell]);
                }
            }
            return [.. runs.Select(static run => run.Select(static cell => cell.Value).ToArray())];
        }

        private static Serializable.MapObject Copy(Serializable.MapObject cell)
        {
            var copy = new Serializable.MapObject();
            copy.Clone(cell);
            return copy;
        }
    }
}
