/*
 * Lines up fighters to compare their looks. One scene reads the list of skins from the
 * configuration, so the loaders have to exist first, and puts one fighter per skin on shelves of
 * ten; the other shows four costumes in a single row.
 */
using Client.Data;
using Client.Player;

namespace Client.Playground;

/// <summary>Shows all clothes and costumes on fighters.</summary>
internal static class SkinScenes
{
    private const int PerRow = 10;
    private const float Gap = 1.5f;
    private const float Height = 3.1f;

    [PlaygroundScene("skins", "Fighters in all clothes of the wardrobe.")]
    private static void Build()
    {
        ResourcesMgr.EnsureLoaders();
        var items = ConfigLoader.ins!.GetConfig<ConfigSkins>()!.items;
        var camera = DemoScene.Open(Height * 1.5f, 0);
        camera.transform.position = camera.transform.position with { y = Height * 1.45f };
        for (var i = 0; i < items.Length; i++)
        {
            var (row, column) = (i / PerRow, i % PerRow);
            // Centres each row on z = 0: column 0 is at 6.75, column 9 at -6.75. Item 10 starts
            // the second row, at y = 3.1.
            var position = new Vector3(0, row * Height, (PerRow - 1) * Gap / 2 - column * Gap);
            if (column == 0)
            {
                // One shelf per row, made with its first fighter; its top is exactly at the
                // fighters' feet.
                DemoScene.CreateBlock("Shelf", new Vector3(0, position.y - 0.1f, 0), new Vector3(2, 0.2f, PerRow * Gap), DemoScene.GroundColor)
                    .GetComponent<ShapeRenderer>()!.castShadows = false;
            }
            // The remainder keeps the index below COLOR_MAX however many skins there are.
            Wardrobe.Dress(Fighters.Add(position, i % WCommonDefine.COLOR_MAX), [items[i].id]);
        }
    }

    [PlaygroundScene("festival", "The four costumes of the festival fights.")]
    private static void BuildFestival()
    {
        DemoScene.Open(1.9f).transform.position += Vector3.up * 0.9f;
        for (var index = 0; index < 4; index++)
        {
            // Four places 1.4 apart, from z = 2.1 to -2.1, centred on 0.
            Costumes.PutOn(Fighters.Add(new Vector3(0, 0, 2.1f - index * 1.4f), index));
        }
    }
}
