using Client.Core;
using Client.Data;
using Client.Script;
using Client.Ui;

namespace Client.App;

/// <summary>
/// In the scenes of the game: makes what outlives them, if it isn't there yet, so that each can be started directly. Asset loaders come
/// first, scripts and screens need them.
/// </summary>
[ExecutionOrder(-100)]
public sealed class GameServices : ScriptBehaviour
{
    public static void Ensure()
    {
        ResourcesMgr.Ensure();
        if (LuaMgr.ins is null)
        {
            ResourcesMgr.ins!.FetchComponent<LuaMgr>();
        }
        UIMgr.Ensure();
    }

    protected override void Awake() => Ensure();
}
