/*
 * Start reads the theme ids from the config and shows a random one; ChangeSelectTheme then moves
 * through them and leaves its choice in MapEditorConfig.CurrentSelectTheme, from which GoNextScene
 * opens the editor.
 */
using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Maps;
using EngineApi.UI;

namespace Client.MapEditor;

/// <summary>Lets the player leaf through the themes, and choose what kind of map to build.</summary>
public sealed class UISelectTheme : SceneSingleton<UISelectTheme>
{
    private int[] _themes = [];
    /// <summary>
    /// An index into _themes, not a theme id.
    /// </summary>
    private int _current;

    public Image? ShowImage;
    public GameObject? Name;
    public GameObject? Brief;

    /// <summary>One for each kind of map.</summary>
    public Toggle[] Kinds = [];

    /// <param name="steps">The number of themes to move forward; a negative number moves back.</param>
    public void ChangeSelectTheme(int steps)
    {
        if (_themes.Length < 1)
        {
            Debug.LogError("MapEditor.MapEditorConfig.theme.Length is zero");
            return;
        }
        // In C# the remainder of a negative number is negative, hence the added length: with 5
        // themes, -1 from index 0 gives -1, then 4.
        _current = ((_current + steps) % _themes.Length + _themes.Length) % _themes.Length;
        var theme = MapEditorConfig.CurrentSelectTheme = _themes[_current];
        if (GameConfig.instance.GetMapThemeConfig(theme) is { } row && Name != null && Brief != null)
        {
            LocalizedText.Show(Name, row.name);
            LocalizedText.Show(Brief, row.brief);
        }
        if (MapLoader.ins?.LoadEdotorImageThemeV1(theme) is { } texture && ShowImage != null)
        {
            ShowImage.sprite = Sprite.Create(texture, new Rect(0, 0, texture.width, texture.height), new Vector2(0.5f, 0.5f));
        }
        else
        {
            Debug.LogError("fail to load sprite, function is ChangeSelectTheme ");
        }
    }

    /// <summary>
    /// The toggle's index becomes the MapGameMode value, so the order of Kinds matters; with none
    /// on, FindIndex gives -1 and Max makes it 0.
    /// </summary>
    public void GoNextScene() => EditorCommands.GoMapEditor(MapEditorConfig.CurrentSelectTheme, Math.Max(0, Array.FindIndex(Kinds, static kind => kind.isOn)));

    protected override void Start()
    {
        _themes = [.. ConfigLoader.ins?.GetConfig<ConfigMapEditorThemeRoot>()?.themes_ids ?? []];
        // _current is still 0, so the random step is itself the index shown.
        ChangeSelectTheme(_themes.Length < 1 ? 0 : Random.Range(0, _themes.Length));
    }
}
