/*
 * Builds a demo screen with one labelled column for each entry of s_actions. Build sets the
 * columns side by side and gives each a RebuildLoop, whose callback creates a disc under the
 * content object it receives and then starts that column's action on it. An entry's index decides
 * both the place and the colour of its column.
 */
using Client.Core;
using Client.Ui;
using EngineApi.UI;

namespace Client.Playground;

/// <summary>Shows the actions with which scripts move, scale and fade objects on a screen.</summary>
internal static class ActionGallery
{
    private const float Spacing = 170;

    private static readonly (string Name, Action<CircleImage> Act)[] s_actions =
    [
        ("MoveTo", static disc => MoveTo.Create(disc.gameObject, 1, 0, 90)),
        ("MoveBy", static disc => MoveBy.Create(disc.gameObject, 1, 0, -90)),
        ("ScaleTo", static disc => ScaleTo.Create(disc.gameObject, 1, 1.5f)),
        ("ScaleBy", static disc => ScaleBy.Create(disc.gameObject, 1, -0.5f)),
        ("FadeIn", static disc => FadeIn.Create(disc, 1)),
        ("FadeOut", static disc => FadeOut.Create(disc, 1)),
        ("CallFunc", static disc => CallFunc.Create(disc.gameObject, 1, () => disc.fill = false)),
    ];

    [PlaygroundScene("actions", "Discs that move, grow, fade and become rings.")]
    private static void Build()
    {
        DemoScene.Open(floorWidth: 0);
        var screen = new GameObject("Screen", typeof(Canvas), typeof(CanvasScaler)).transform;
        for (var i = 0; i < s_actions.Length; i++)
        {
            var (name, act) = s_actions[i];
            var column = new GameObject(name, typeof(RectTransform)).transform;
            column.SetParent(screen, false);
            // Centres the row: with seven actions, i - 3 runs from -3 to 3, so the columns stand
            // at x = -510 to 510 in steps of 170. Dividing by 2f keeps an even number of columns
            // centred too.
            column.localPosition = new Vector3((i - (s_actions.Length - 1) / 2f) * Spacing, 0, 0);
            var label = Add<Text>(column, new Vector2(Spacing, 40));
            label.text = name;
            label.fontSize = 26;
            label.alignment = TextAnchor.MiddleCenter;
            label.color = DemoScene.GroundColor;
            label.transform.localPosition = Vector3.down * 200;
            // The index is that of the action, so DemoScene.Colors needs at least as many entries
            // as s_actions.
            var color = DemoScene.Colors[i];
            column.gameObject.AddComponent<RebuildLoop>().Build = content =>
            {
                var disc = Add<CircleImage>(content, Vector2.one * 90);
                (disc.color, disc.segements, disc.thickness) = (color, 48, 12);
                act(disc);
            };
        }
    }

    private static T Add<T>(Transform parent, Vector2 size) where T : Graphic
    {
        var graphic = new GameObject(typeof(T).Name, typeof(RectTransform)).AddComponent<T>();
        graphic.transform.SetParent(parent, false);
        graphic.rectTransform.sizeDelta = size;
        return graphic;
    }
}
