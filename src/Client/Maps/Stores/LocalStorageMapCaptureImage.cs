using Client.Data;

namespace Client.Maps;

/// <summary>Preview pictures of maps.</summary>
public sealed class LocalStorageMapCaptureImage : LocalStorage<LocalStorageMapCaptureImage>
{
    public override string GetRoot() => "MapCapture";

    public override int GetMaxTotalFileCount() => DevConfig.LocalStorageMapCaptureImageMaxLength;

    /// <summary>Deletes the previews of the player's own maps, which are rendered again when they are shown.</summary>
    public bool DeleteAllMapTmp() => DeleteFiles("tmp", "*.jpg");
}
