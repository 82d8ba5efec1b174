using Client.App;
using Client.Data;
using Client.Match;
using Client.Player;

namespace Client.Modes;

/// <summary>The player here against bots: level after level, and whoever stands last is king.</summary>
public sealed class BotMatch : GameMgrExtensionBase
{
    private readonly BotMatchSettings _settings = BotMatchSettings.Next;
    private GameMgr _match = null!;
    private int _round;

    public override bool PlaysForTheCrown => true;

    public override void OnStart(GameMgr mgr)
    {
        _match = mgr;
        GameMgr.mode = BattleMode.Team1;
        GameMgr.EntryMode = BattleEntryMode.T1Melee;
        Join(Characters.MakeSelf(1), StaticData.colorId);
        for (var seat = 2; seat <= 1 + _settings.Bots; seat++)
        {
            Join(Characters.Make(seat), seat);
        }
        _match.StartMatch(new LoadMapInfo(NextLevel()));
    }

    public override void OnLevelDecided(PlayerRootScript? king)
    {
        _round++;
        _match.ChangeSceneLevel(new LoadMapInfo(NextLevel(), king == null ? 0 : king.info.id_in_room));
    }

    private void Join(PlayerRootScript? who, int colour)
    {
        if (who == null)
        {
            return;
        }
        PlayerRootScript.SetColor(who, colour, who.info.layer);
        who.PutHipAt(new Vector3(0, 16, (who.info.id_in_room - 3) * -2));
        who.Hold(true);
        _match.AddPlayer(who);
    }

    private int NextLevel()
    {
        if (_settings.Level > 0)
        {
            return _settings.Level;
        }
        var levels = ConfigLoader.ins!.GetConfig<ConfigScene>()!.scenes.Where(scene => scene.map is not null && scene.index != _match.CurrentLevelIndex).ToArray();
        return levels[Random.Range(0, levels.Length)].index;
    }
}
