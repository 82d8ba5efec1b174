/*
 * Swaps a level's background sprite for the image of its map's theme, then replaces the effect
 * object below it; RuntimeSerialize calls it last, after the map's pieces are built.
 */
using Client.Data;
using Client.Maps;
using Client.Presentation;

namespace Client.MapObjects;

/// <summary>Shows a theme's background image behind a level, and its effect if the computer is fast enough.</summary>
public static class ThemeBackground
{
    private const string Effect = "BgEffect";

    public static void Show(SceneLevelBackwardsRenderer? background, int theme)
    {
        var sprite = background == null ? null : background.GetComponent<SpriteRenderer>();
        var loader = MapLoader.ins;
        if (background == null || sprite == null || loader == null || loader.LoadEdotorImageThemeBgV1(theme) is not { } image)
        {
            return;
        }
        sprite.sprite = Sprite.Create(image, new Rect(0, 0, image.width, image.height), new Vector2(0.5f, 0.5f));
        background.SetScale(isForceSet: true);
        // Returning here leaves the new image in place but skips every change to effects,
        // including the removal of an old one.
        if (DevConfig.MemoryOrCpuUseageTypeIsTie)
        {
            return;
        }
        // Finds the effect of an earlier call by the name set below, so repeated calls don't stack
        // effects.
        Object.DestroyImmediate(background.transform.Find(Effect)?.gameObject);
        var hasOwnEffect = MapEditorConfig.GetNeedBgEffect(theme);
        // Depends on the theme alone, even if its template then fails to load.
        background.SetDefaultBgEffect(!hasOwnEffect);
        if (hasOwnEffect && loader.LoadBgEffectV1(theme) is { } template)
        {
            var effect = Object.Instantiate(template, background.transform);
            effect.name = Effect;
            effect.transform.localPosition = Vector3.zero;
        }
    }
}
