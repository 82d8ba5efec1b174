/*
 * Checks that TerrainMerge.Merge replaces neighbouring equal ground cells by few large colliders
 * without changing where there is ground. Layouts are drawn as text, which FindCells turns into
 * positions and Read into a map. Merged cells move from the map's objects to its terrain, and the
 * boxes that stand for them are added to its colliders; Covers then tells whether ground and air
 * are still where they were drawn.
 */
using Client.Maps;

namespace Client.Tests.Maps;

public sealed class TerrainMergeTests
{
    // Rows from the top; a cell's letter is its kind, a dot is air.
    [Theory]
    [InlineData("a", 1, 0)]
    [InlineData("aaa", 0, 1)]
    [InlineData("a/a", 0, 1)]
    [InlineData("a.../aaaa", 0, 2)]
    [InlineData(".a./aaa", 0, 2)]
    [InlineData("aaa/aaa/aaa", 0, 1)]
    [InlineData("ab", 2, 0)]
    [InlineData("a.a/.a.", 3, 0)]
    public void GroundMergesIntoFewBoxes(string layout, int unmerged, int boxes)
    {
        var map = Read(layout);
        var before = map.objects.Select(cell => cell.transform.position.ToString()).ToList();
        TerrainMerge.Merge(map);
        Assert.Equal((unmerged, boxes), (map.objects.Count, map.colliders.Count));
        // No cell may get lost or move: what has left the objects must be found in the terrain.
        Assert.Equal(before.ToHashSet(), map.objects.Concat(map.terrain).Select(cell => cell.transform.position.ToString()).ToHashSet());
        Assert.All(before, position => Assert.True(map.objects.Concat(map.colliders).Any(box => Covers(box, position)), $"{position} is no ground any more"));
        foreach (var air in FindEmptyCells(layout))
        {
            // For ".a./aaa", one box around all four cells would also cover the two upper corners,
            // hence two boxes.
            Assert.False(map.colliders.Exists(box => Covers(box, air)), $"a collider covers the empty cell at {air}");
        }
    }

    [Fact]
    public void DifferingCellsAreNotMerged()
    {
        // Each of the first four cells differs in one property: scale, rotation, position or
        // layer. Only the last two are alike, so 4 stay, 2 become terrain and 1 collider covers
        // these.
        var map = Read("aaaaaa");
        map.objects[0].transform.scale = new Vector3(1, 2, 1);
        map.objects[1].transform.rotation = new Vector3(45, 0, 0);
        map.objects[2].transform.position = new Vector3(0, 0.5f, 2.25f);
        map.objects[3].layerIndex = 22;
        TerrainMerge.Merge(map);
        Assert.Equal((4, 2, 1), (map.objects.Count, map.terrain.Count, map.colliders.Count));
    }

    private static Serializable.Map Read(string layout)
    {
        var map = new Serializable.Map();
        foreach (var (character, position) in FindCells(layout).Where(cell => cell.Letter != '.'))
        {
            // Each letter gives another prefab: 'a' is 14004, 'b' is 14005.
            map.objects.Add(new Serializable.MapObject
            { prefab = (14004 + character - 'a').ToString(), layerIndex = 21, transform = new Serializable.Transform { position = position } });
        }
        return map;
    }

    private static IEnumerable<Vector3> FindEmptyCells(string layout) => FindCells(layout).Where(cell => cell.Letter == '.').Select(cell => cell.Position);

    /// <summary>
    /// Rows are reversed so that the bottom one gets y = 0.5. In "a.../aaaa" the upper cell is at y
    /// = 1.5, z = 0.5.
    /// </summary>
    private static IEnumerable<(char Letter, Vector3 Position)> FindCells(string layout) =>
        layout.Split('/').Reverse().SelectMany((row, y) => row.Select((character, z) => (character, new Vector3(0, y + 0.5f, z + 0.5f))));

    private static bool Covers(Serializable.MapObject box, Vector3 position)
    {
        var (middle, size) = ((Vector3)box.transform.position, (Vector3)box.transform.scale);
        // Compares cell centres, ignoring x and rotation. A box with middle z = 1.5 and size 3
        // covers z = 0.5 (1 < 1.5) but not 3.5 (2 > 1.5).
        return Math.Abs(position.y - middle.y) < size.y / 2 && Math.Abs(position.z - middle.z) < size.z / 2;
    }
}
