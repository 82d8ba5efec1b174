namespace Client.Maps;

/// <summary>
/// Lets the pieces of one map into a fight: those that this game knows, as many as there may be of their kind. However a map has brought
/// them there, by numbers, places or sizes, what is left costs no more time than an honest map.
/// </summary>
/// <param name="isOwn">Of their own decor players see in a fight what they see in the editor.</param>
internal sealed class PieceGate(bool isOwn = false)
{
    /// <summary>So many pieces may lie over each other. Whoever stands there touches them all, and all are drawn.</summary>
    private const int Deepest = 24;

    /// <summary>So many moving parts may be where another one is: the physics pushes them apart, which takes longer with each further one.</summary>
    private const int MostWithin = 4;

    /// <summary>Those of fifty rope bridges, the most costly piece, take three milliseconds of each frame.</summary>
    private const int MostBodies = 500;

    /// <summary>Neighbours touch each other.</summary>
    private const float Inner = 0.8f;

    private const int HalfHeight = (int)PlayableMap.FarthestHeight;
    private const int HalfWidth = (int)PlayableMap.FarthestSide;

    private readonly HashSet<int> _singles = [];
    private readonly List<Bounds> _bodies = [];
    private readonly int[] _counts = new int[Enum.GetValues<PieceKind>().Length];

    /// <summary>How many pieces lie on each unit of the field. Decor takes nothing else's place.</summary>
    private readonly byte[,] _heaps = new byte[2 * HalfHeight, 2 * HalfWidth];
    private readonly byte[,] _decor = new byte[2 * HalfHeight, 2 * HalfWidth];

    /// <summary>False for a piece that can't come in.</summary>
    public bool LetIn(Serializable.MapObject piece)
    {
        if (GameConfig.instance.GetComponentConfig(piece.prefab) is not { } component || !PlayableMap.IsSound(piece))
        {
            return false;
        }
        var (form, place, kind) = (PieceForm.Of(component), Placement.Of(piece.transform), PieceKinds.KindOf(component));
        return isOwn && kind == PieceKind.Decor && !component.IsBackdrop
            || HasNumber(component, kind) && HasRoom(form, place) && Cover(kind == PieceKind.Decor ? _decor : _heaps, component, place.Around(form.Box));
    }

    private bool HasNumber(ComponentConfig component, PieceKind kind)
    {
        // What the editor offers to nobody is made to be there once.
        if (component.GM_only != 0 && !_singles.Add(component.id))
        {
            return false;
        }
        return ++_counts[(int)kind] <= PieceKinds.MostOf(kind);
    }

    private bool HasRoom(PieceForm form, Placement place)
    {
        var parts = form.Bodies.Select(body => Shrink(place.Around(body))).ToArray();
        if (_bodies.Count + parts.Length > MostBodies || Array.Exists(parts, part => _bodies.Count(part.Intersects) >= MostWithin))
        {
            return false;
        }
        _bodies.AddRange(parts);
        return true;
    }

    private static bool Cover(byte[,] heaps, ComponentConfig component, Bounds box)
    {
        var (low, high) = (Shrink(box).min, Shrink(box).max);
        var (bottom, top) = (Index(low.y, HalfHeight), Index(high.y, HalfHeight));
        // Hills go on to both sides.
        var (right, left) = component.IsBackdrop ? (0, 2 * HalfWidth - 1) : (Index(low.z, HalfWidth), Index(high.z, HalfWidth));
        for (var y = bottom; y <= top; y++)
        {
            for (var z = right; z <= left; z++)
            {
                if (heaps[y, z] >= Deepest)
                {
                    return false;
                }
            }
        }
        for (var y = bottom; y <= top; y++)
        {
            for (var z = right; z <= left; z++)
            {
                heaps[y, z]++;
            }
        }
        return true;

        // What lies beyond the field counts at its edge.
        static int Index(float place, int half) => (int)Math.Clamp(MathF.Floor(place) + half, 0, 2 * half - 1);
    }

    private static Bounds Shrink(Bounds box) => new(new Vector3(0, box.center.y, box.center.z), box.size * Inner);
}
