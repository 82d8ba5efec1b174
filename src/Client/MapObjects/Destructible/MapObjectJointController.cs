namespace Client.MapObjects;

/// <summary>
/// Something that hangs from chains. When a link breaks, what is below it falls; when all the chains that hold the whole are broken, the
/// others fall too.
/// </summary>
public sealed class MapObjectJointController : ScriptBehaviour
{
    /// <summary>Hold the structure.</summary>
    public MapObjectJoint?[] topMapObjectJoints = [];

    /// <summary>Hang from the structure.</summary>
    public MapObjectJoint?[] otherMapObjectJoints = [];

    private readonly HashSet<int> _topMapObjectJointIndexHashSet = [];

    protected override void Start()
    {
        InitializeJoints(topMapObjectJoints, true);
        InitializeJoints(otherMapObjectJoints, false);
    }

    private void InitializeJoints(MapObjectJoint?[] chains, bool isTop)
    {
        for (var i = 0; i < chains.Length; i++)
        {
            if (isTop)
            {
                _topMapObjectJointIndexHashSet.Add(i);
            }
            var links = chains[i] == null ? [] : chains[i]!.mMapObjectJointNodes;
            for (var j = 0; j < links.Length; j++)
            {
                if (links[j].Alive() is { } link)
                {
                    (link.isTop, link.jointIndex, link.jointNodeIndex) = (isTop, i, j);
                    link.AddDestroyEvent(OnMapObjectJointNodeHandler);
                }
            }
        }
    }

    private void OnMapObjectJointNodeHandler(MapObjectDestructible broken)
    {
        var link = (MapObjectJointNode)broken;
        if (!link.isTop)
        {
            DisconnectJoint(otherMapObjectJoints[link.jointIndex], link);
            return;
        }
        // A single chain above never lets the others fall as a whole.
        if (topMapObjectJoints.Length != 1)
        {
            _topMapObjectJointIndexHashSet.Remove(link.jointIndex);
        }
        DisconnectJoint(topMapObjectJoints[link.jointIndex], link);
        if (_topMapObjectJointIndexHashSet.Count == 0)
        {
            Array.ForEach(otherMapObjectJoints, chain => DisconnectJoint(chain, null));
        }
    }

    /// <summary>Lets a chain fall from a link on, or all of it.</summary>
    private static void DisconnectJoint(MapObjectJoint? chain, MapObjectJointNode? from)
    {
        if (chain == null)
        {
            return;
        }
        var start = from == null ? 0 : from.jointNodeIndex;
        if (start > 0 && from!.isCanAutoDetroyPreviousIndex)
        {
            start--;
        }
        for (var i = start; i < chain.mMapObjectJointNodes.Length; i++)
        {
            var link = chain.mMapObjectJointNodes[i];
            chain.mMapObjectJointNodes[i] = null;
            if (link != null)
            {
                link.Release();
            }
        }
    }
}
