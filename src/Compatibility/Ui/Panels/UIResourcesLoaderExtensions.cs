/*
 * Forwards to the loader: textures are only loaded, while effects and animations are also
 * instantiated, from below a fixed folder each.
 */
namespace Client.Ui;

/// <summary>Functions of <see cref="UIResourcesLoader"/> that only other people's scripts call.</summary>
public static class UIResourcesLoaderExtensions
{
    /// <summary>
    /// Nothing is put between name and extension: "icon" and ".png" ask for "icon.png".
    /// </summary>
    public static Texture2D? LoadTexture2D(this UIResourcesLoader loader, string path, string name, string ext) => loader.Load<Texture2D>(path, name + ext);

    public static GameObject? LoadEffect(this UIResourcesLoader loader, string path, string name) =>
        loader.LoadAndInstantiate<GameObject>("Effects/" + path, name);

    public static GameObject? LoadAnimation(this UIResourcesLoader loader, string path, string name) =>
        loader.LoadAndInstantiate<GameObject>("Animation/" + path, name);
}
