/*
 * Stores the chosen map's id in the static MatchSetup, loads the scene, and there plays that map
 * alone. The static entry methods run in the previous scene, so the setup is what carries their
 * choice across the load. In the new scene OnStart checks the id and lets the base class run its
 * coroutine, which calls OpenMap and later OnPlayerReady. In tutorial mode a GuideMgr also gets
 * the events of loading, start and death.
 */
using System.Collections;
using System.Globalization;
using Client.Core;
using Client.Data;
using Client.Hud;
using Client.Match;
using Client.Player;
using Server;

namespace Client.Modes;

/// <summary>Plays the map with a given id, without other players. The tutorial is such a map, too.</summary>
public sealed class MapPreviewRunner : MapRunner
{
    /// <summary>The map of the tutorial, which comes with the game.</summary>
    public const string TutorialMap = "lesson";

    public static string map_preview_uuid => MatchSetup.ForScenesWithoutRoom.MapId;

    protected override string MainScene => "MapPreview";

    /// <summary>
    /// Null outside the tutorial, so the calls through it below are skipped for ordinary maps.
    /// </summary>
    private static GuideMgr? Guide => MatchSetup.CurrentMode.IsTutorial ? GuideMgr.ins : null;

    public static void GoMapPreview(string? uuid)
    {
        if (!string.IsNullOrEmpty(uuid))
        {
            // Starts from None, not from the current setup: with the same id and carried scores
            // left over, Fetch would keep the old JSON.
            MatchSetup.ForScenesWithoutRoom = MatchSetup.None with { MapId = uuid };
            SceneMgr.LoadLevel("MapPreview");
        }
    }

    /// <summary>Plays a map as a tutorial.</summary>
    public static void GoMapPreviewWithGuide(string? uuid)
    {
        if (!string.IsNullOrEmpty(uuid))
        {
            MatchSetup.Next = new() { Mode = GameModes.Tutorial };
            GoMapPreview(uuid);
        }
    }

    public override MatchSetup TakeSetup() => MatchSetup.Next.Mode.IsTutorial ? MatchSetup.TakeNext() : base.TakeSetup();

    public override void OnStart(GameMgr mgr)
    {
        if (map_preview_uuid.Length == 0)
        {
            SceneMgr.LoadLevel("GameLogin");
            return;
        }
        if (MatchSetup.CurrentMode.IsTutorial)
        {
            // Has to precede base.OnStart, whose coroutine reaches the guide through Guide.
            this.FetchComponent<GuideMgr>();
        }
        base.OnStart(mgr);
    }

    public override bool TryHandleDeath(PlayerRootScript fighter)
    {
        Guide?.OnDeath(fighter);
        return Guide is not null;
    }

    protected override IEnumerator OpenMap()
    {
        if (map_preview_uuid == TutorialMap)
        {
            MatchSetup.ForScenesWithoutRoom = MatchSetup.ForScenesWithoutRoom with { MapJson = ContentFiles.ReadText("levels/lesson.json") ?? "" };
        }
        else
        {
            // After a failure or timeout MapJson is empty, so base.OpenMap finds no level,
            // notifies the player and loads GameLogin.
            yield return Fetch(map_preview_uuid);
        }
        yield return base.OpenMap();
        if (HasLevel)
        {
            // The tutorial's steps wait for this event.
            Guide?.TriggerDrama(GuideTriggerType.MapCreate);
            Guide?.HideBlackMask();
            // Shows the votes for the map, and its number and name.
            UIPanelLobbyCustoms.SyncCustom(long.TryParse(map_preview_uuid, CultureInfo.InvariantCulture, out var id) ? id : 0);
            UIPanelGalleryMenu.Sync(map_preview_uuid, mgr.topSceneLevelInfo!.CurrentSerializeMap!);
        }
    }

    protected override void OnPlayerReady()
    {
        if (Guide is { } guide)
        {
            guide.TriggerDrama(GuideTriggerType.PlayerCreate);
            return;
        }
        base.OnPlayerReady();
    }
}
