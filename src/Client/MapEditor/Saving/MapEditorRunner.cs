using System.Collections;
using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Maps;
using Client.Presentation;

namespace Client.MapEditor;

/// <summary>Sets the editor up, and puts the map down again and again while it is being built.</summary>
public sealed class MapEditorRunner : ScriptBehaviour
{
    private float _interval = 15;
    private float _time;
    private bool _isWriting;

    protected override void Start()
    {
        GameSpeed.Renew();
        if (EditedMap.Current is null)
        {
            // Whichever way leads here: what is built can be kept.
            EditedMap.Open(LocalMaps.NewId(), false);
        }
        if (EditedMap.Current!.News is { } news)
        {
            UIPopMsg.Show(news);
            EditedMap.Current.News = null;
        }
        if (FindObjectOfType<SceneLevelBackwardsRenderer>() is { } background && EditorView.ins is { } view)
        {
            ThemeBackground.Show(background, MapEditorConfig.CurrentSelectTheme);
            background.CarryAlong(view.transform);
        }
        if (ConfigLoader.ins?.GetConfig<ConfigMapEditor>() is { } config)
        {
            _interval = config.AutoSaveInterval;
        }
    }

    protected override void Update()
    {
        _time += Time.unscaledDeltaTime;
        if (_time > _interval && !_isWriting)
        {
            _time = 0;
            StartCoroutine(PutDown());
        }
    }

    /// <summary>The window is closed: the map is there again at the next start.</summary>
    protected override void OnApplicationQuit() => PutDownNow();

    /// <summary>Something has called the player away from the map: they can come back to it.</summary>
    protected override void OnDestroy() => PutDownNow();

    /// <summary>While a map is tried out, what was put down before is whole, and the editor isn't.</summary>
    private static void PutDownNow()
    {
        if (MapObjectRoot.ins is { } root && EditedMap.Current is { IsHeld: false } edited)
        {
            edited.PutDown(root)();
        }
    }

    private IEnumerator PutDown()
    {
        if (MapObjectRoot.ins is not { } root || EditedMap.Current is not { } edited)
        {
            yield break;
        }
        // The records are ours alone; text and file are made while the player goes on.
        var putDown = edited.PutDown(root);
        var isDown = false;
        _isWriting = true;
        yield return new WaitForThreadJob(() => isDown = putDown());
        _isWriting = false;
        IScriptHost.Live?.EventsFire("map_editor", isDown ? "auto_save_ok" : "auto_save_error", []);
        if (!isDown)
        {
            UIPopMsg.Show("自动保存失败，磁盘可能已满");
        }
    }
}
