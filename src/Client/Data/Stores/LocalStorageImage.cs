/*
 * Names the image folder and the megabytes beyond which Check deletes the older half.
 */
namespace Client.Data;

/// <summary>Images from the network.</summary>
public sealed class LocalStorageImage : LocalStorage<LocalStorageImage>
{
    public override string GetRoot() => "Image";

    public override int GetMaxTotalFileSize() => 100;
}
