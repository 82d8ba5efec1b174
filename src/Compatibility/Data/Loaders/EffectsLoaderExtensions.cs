/*
 * Offers two shorthands for LoadEffect that differ only in the fixed first argument, "Common" or
 * "Guide", and pass on the rest unchanged. The result can be null, so callers must check it.
 */
namespace Client.Data;

/// <summary>Functions of <see cref="EffectsLoader"/> that only other people's scripts call.</summary>
public static class EffectsLoaderExtensions
{
    public static GameObject? LoadCommon(
        this EffectsLoader loader, string name, bool instantiate = true, Transform? parent = null, bool world_position_stay = false) =>
        loader.LoadEffect("Common", name, instantiate, parent, world_position_stay);

    public static GameObject? LoadGuide(
        this EffectsLoader loader, string name, bool instantiate = true, Transform? parent = null, bool world_position_stay = false) =>
        loader.LoadEffect("Guide", name, instantiate, parent, world_position_stay);
}
