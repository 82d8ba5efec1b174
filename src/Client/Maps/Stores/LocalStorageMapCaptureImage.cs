using Client.Data;

namespace Client.Maps;

/// <summary>Small pictures of maps.</summary>
public sealed class LocalStorageMapCaptureImage : LocalStorage<LocalStorageMapCaptureImage>
{
    public override string GetRoot() => "MapCapture";

    public override int GetMaxTotalFileCount() => DevConfig.LocalStorageMapCaptureImageMaxLength;

    /// <summary>Deletes the pictures of the player's own maps, which are made again when they are shown.</summary>
    public bool DeleteAllMapTmp() => DeleteFiles("tmp", "*.jpg");
}
