using Client.Core;
using Client.Multiplayer;

namespace Client.App;

/// <summary>The object that lives as long as the program: it tells the scripts of the back key and of pauses.</summary>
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
        // Nobody leaves a battle with other players by accident.
        if (Input.backKeyUp && IBattleConnection.Live.IsAlone)
        {
            IScriptHost.Live?.CallGlobalFunction("QUITGAME");
        }
    }

    protected override void OnApplicationPause(bool paused) => Base.Events.ins.FireLua("Misc", "APPLICATION_ONPAUSE", paused);
}
