using Client.Core;
using Client.Multiplayer;

namespace Client.App;

/// <summary>Exists as long as the program runs, and notifies the scripts of the back key and of pauses.</summary>
public sealed class GameObjectSingleton : SceneSingleton<GameObjectSingleton>
{
    protected override void Awake()
    {
        if (ins != null)
        {
            DestroyImmediate(gameObject);
            return;
        }
        DontDestroyOnLoad(gameObject);
        base.Awake();
    }

    protected override void Update()
    {
        // In a battle with other players, the settings button handles this key.
        if (Input.backKeyUp && IBattleConnection.Live.IsAlone)
        {
            IScriptHost.Live?.CallGlobalFunction("QUITGAME");
        }
    }

    protected override void OnApplicationPause(bool paused) => Base.Events.ins.FireLua("Misc", "APPLICATION_ONPAUSE", paused);
}
