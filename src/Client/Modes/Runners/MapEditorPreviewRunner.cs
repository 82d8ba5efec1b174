using Client.Core;
using Client.MapObjects;

namespace Client.Modes;

/// <summary>Runs the map that the player is building, to test it against one bot.</summary>
public sealed class MapEditorPreviewRunner : MapRunner
{
    protected override string MainScene => "MapEditorPreview";

    protected override bool IsOwnMap => true;

    protected override int BotCount => 1;

    /// <summary>Shows what is wrong with the map: a race without a finish, or pieces that were left out. If nothing is, shows how to win.</summary>
    protected override void OnPlayerReady()
    {
        if (ParkourGameMgr.ins is not null && SyncMapObjectParkourFinalPoint.ins is null)
        {
            ShowHint("Your race has no finish yet: you find it under \"Race\"");
            return;
        }
        if (mgr.topSceneLevelInfo?.CurrentSerializeMap is { OmittedPieces: > 0 and var missing })
        {
            ShowHint(Language.Translate("Too many overlapping pieces: {0} left out", missing));
            return;
        }
        base.OnPlayerReady();
    }
}
