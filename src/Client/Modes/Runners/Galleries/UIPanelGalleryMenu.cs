using Client.Core;
using Client.Data;
using Client.Maps;
using EngineApi.UI;

namespace Client.Modes;

/// <summary>The buttons while a published map is played: another map, and home.</summary>
public sealed class UIPanelGalleryMenu : SceneSingleton<UIPanelGalleryMenu>
{
    /// <summary>Real seconds until the player can go on to another map.</summary>
    private const float MinMapInterval = 3;

    private double _shownAt;

    /// <summary>The map's number, by which other players find it, and its name.</summary>
    public Text? txt_map;

    /// <summary>Shows the number and the name of the map.</summary>
    /// <param name="id">The number of the map that is being played.</param>
    public static void Sync(string id, Serializable.Map map)
    {
        if (ins is { txt_map: { } text })
        {
            // Other players choose these names.
            text.supportRichText = false;
            // Only the game's own maps have names in all languages.
            text.text = $"# {id}   {(map.creator == 0 ? Language.Translate(map.name) : map.name)}";
        }
    }

    public void OnClickNext()
    {
        if (Time.realtimeSinceStartup - _shownAt < MinMapInterval)
        {
            UIPopMsg.Show("请勿点击过快!");
            return;
        }
        // Without a map in the setup, the reloaded scene chooses another one.
        MatchSetup.ForScenesWithoutRoom = MatchSetup.None;
        SceneMgr.LoadLevel(SceneManager.activeScene.name);
    }

    public void OnClickReturn() => SceneMgr.LoadLevel("GameLogin");

    protected override void Start() => _shownAt = Time.realtimeSinceStartup;
}
