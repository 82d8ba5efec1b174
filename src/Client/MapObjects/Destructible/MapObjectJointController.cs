namespace Client.MapObjects;

/// <summary>
/// A structure that hangs from chains, and may have others below it. When a link breaks, the links below it fall, and optionally the one above it. When all
/// of several chains that hold the structure are broken, the chains below it fall too.
/// </summary>
public sealed class MapObjectJointController : ScriptBehaviour
{
    /// <summary>The chains that hold the structure.</summary>
    public MapObjectJoint?[] topMapObjectJoints = [];

    /// <summary>The chains that hang from the structure.</summary>
    public MapObjectJoint?[] otherMapObjectJoints = [];

    private readonly HashSet<int> _intactTopChains = [];

    protected override void Start()
    {
        InitializeJoints(topMapObjectJoints, true);
        InitializeJoints(otherMapObjectJoints, false);
    }

    private void InitializeJoints(MapObjectJoint?[] chains, bool areTopChains)
    {
        for (var i = 0; i < chains.Length; i++)
        {
            if (areTopChains)
            {
                _intactTopChains.Add(i);
            }
            var links = chains[i] == null ? [] : chains[i]!.mMapObjectJointNodes;
            for (var j = 0; j < links.Length; j++)
            {
                if (links[j].Alive() is { } link)
                {
                    (link.isTop, link.jointIndex, link.jointNodeIndex) = (areTopChains, i, j);
                    link.AddDestroyEvent(OnMapObjectJointNodeHandler);
                }
            }
        }
    }

    /// <summary>Called when a link has broken.</summary>
    private void OnMapObjectJointNodeHandler(MapObjectDestructible broken)
    {
        var link = (MapObjectJointNode)broken;
        if (!link.isTop)
        {
            DisconnectJoint(otherMapObjectJoints[link.jointIndex], link);
            return;
        }
        // If a single chain holds the structure, the chains below don't fall with it.
        if (topMapObjectJoints.Length != 1)
        {
            _intactTopChains.Remove(link.jointIndex);
        }
        DisconnectJoint(topMapObjectJoints[link.jointIndex], link);
        if (_intactTopChains.Count == 0)
        {
            Array.ForEach(otherMapObjectJoints, chain => DisconnectJoint(chain, null));
        }
    }

    /// <summary>Lets a chain fall from a link on, or all of it if the link is null.</summary>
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
