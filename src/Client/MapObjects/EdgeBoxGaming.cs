using Client.Maps;

namespace Client.MapObjects;

/// <summary>The four boxes around the playing field. Left is the larger z.</summary>
[Serializable]
public sealed class EdgeBoxGaming
{
    public GameObject? edgebox_left;
    public GameObject? edgebox_right;
    public GameObject? edgebox_up;
    public GameObject? edgebox_down;

    private Vector3 _posLeft;
    private Vector3 _posRight;
    private Vector3 _posUp;
    private Vector3 _posDown;

    /// <summary>Raised when the boxes have been set to the edges of a new level.</summary>
    public event Action<SceneLevelInfo>? Fitted;

    /// <summary>The positions of the boxes; null without them.</summary>
    public LevelEdges? Edges => edgebox_left != null && edgebox_right != null && edgebox_up != null && edgebox_down != null
        ? new(GetPosition(edgebox_right).z, GetPosition(edgebox_left).z, GetPosition(edgebox_down).y, GetPosition(edgebox_up).y)
        : null;

    public Transform? GetEdgebox_leftTransform() => GetTransform(edgebox_left);

    public Transform? GetEdgebox_rightTransform() => GetTransform(edgebox_right);

    public Transform? GetEdgebox_upTransform() => GetTransform(edgebox_up);

    public Transform? GetEdgebox_downTransform() => GetTransform(edgebox_down);

    /// <summary>Remembers where the boxes stand in the match's own scene.</summary>
    public void StorePositions()
    {
        if (edgebox_down != null)
        {
            (_posLeft, _posRight) = (GetPosition(edgebox_left), GetPosition(edgebox_right));
            (_posUp, _posDown) = (GetPosition(edgebox_up), GetPosition(edgebox_down));
        }
    }

    /// <summary>Puts the boxes back.</summary>
    public void Reset()
    {
        if (edgebox_down != null)
        {
            Move(edgebox_left, _posLeft);
            Move(edgebox_right, _posRight);
            Move(edgebox_up, _posUp);
            Move(edgebox_down, _posDown);
        }
    }

    public void SetLeft(float z) => Move(edgebox_left, new Vector3(_posLeft.x, _posLeft.y, z));

    public void SetRight(float z) => Move(edgebox_right, new Vector3(_posRight.x, _posRight.y, z));

    public void SetDown(float y) => Move(edgebox_down, new Vector3(_posDown.x, y, _posDown.z));

    public void SetUp(float y) => Move(edgebox_up, new Vector3(_posUp.x, y, _posUp.z));

    /// <summary>
    /// Sets the edges for a level: its own, or for ordinary levels those of the match's own scene. Maps for wide levels that lack edges keep the current ones.
    /// Returns whether the level has its own.
    /// </summary>
    public bool Fit(SceneLevelInfo level)
    {
        // Only wide maps have a map_expansion.
        var hasOwn = level.mode != MapGameMode.Normal && (level.mode == MapGameMode.Parkour || level.CurrentSerializeMap?.map_expansion is not null);
        if (hasOwn)
        {
            Apply(level.CurrentSerializeMap);
        }
        else if (level.mode == MapGameMode.Normal)
        {
            Reset();
        }
        SafeInvoker.CallAll(Fitted, level);
        return hasOwn;
    }

    /// <summary>Moves the boxes to the map's edges, if it has any.</summary>
    private void Apply(Serializable.Map? map)
    {
        if (map?.Edges is { } edges)
        {
            SetLeft(edges.Left);
            SetRight(edges.Right);
            SetDown(edges.Down);
            SetUp(edges.Up);
        }
    }

    /// <summary>Switches the boxes on or off. Between two levels they are off, since the next one may be wider.</summary>
    public void SetActive(bool isActive)
    {
        foreach (var box in new[] { edgebox_left, edgebox_right, edgebox_up, edgebox_down })
        {
            if (box != null)
            {
                box.SetActive(isActive);
            }
        }
    }

    private static Transform? GetTransform(GameObject? box) => box == null ? null : box.transform;

    private static Vector3 GetPosition(GameObject? box) => box == null ? default : box.transform.position;

    private static void Move(GameObject? box, Vector3 position)
    {
        if (box != null)
        {
            box.transform.position = position;
        }
    }
}
