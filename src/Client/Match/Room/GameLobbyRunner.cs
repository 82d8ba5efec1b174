using Client.Net;

namespace Client.Match;

/// <summary>Lets the scene of a match play in the room that <see cref="PublicData"/> names.</summary>
public sealed class GameLobbyRunner : GameMgrExtensionBase
{
    /// <summary>Real seconds between the end of a match and that of the link: the last results still travel.</summary>
    private const float Farewell = 2.5f;

    private float _over;

    public override void OnStart(GameMgr mgr)
    {
        Time.timeScale = 1;
        mgr.Room = new ServerRoom();
        var room = PublicData.ins;
        BattleServer.ins!.Connect(room.ip, room.port, room.room_rid, room.token);
    }

    protected override void Update()
    {
        if (GameMgr.ins is not { has_run_game_round_over: true } || _over > Farewell)
        {
            return;
        }
        _over += Time.unscaledDeltaTime;
        if (_over > Farewell)
        {
            BattleServer.TryDisconnected(true);
            Base.Events.ins.FireLua("Game", "MATCH_OVER");
        }
    }
}
