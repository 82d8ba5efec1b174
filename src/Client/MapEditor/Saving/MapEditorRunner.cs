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
        if (EditedMap.Current is { News: { } news } edited)
        {
            UIPopMsg.Show(news);
            edited.News = null;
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
    protected override void OnApplicationQuit() => EditedMap.PutDownNow();

    /// <summary>Something has called the player away from the map: they can come back to it.</summary>
    protected override void OnDestroy() => EditedMap.PutDownNow();

    private IEnumerator PutDown()
    {
        if (MapObjectRoot.ins is not { } root)
        {
            yield break;
        }
        // The records are ours alone; text and file are made while the player goes on.
        var putDown = root.Edited.PutDown(root);
        var isDown = false;
        _isWriting = true;
        yield return new WaitForThreadJob(() => isDown = putDown());
        _isWriting = false;
        Base.Events.ins.FireLua("map_editor", isDown ? "auto_save_ok" : "auto_save_error");
        if (!isDown)
        {
            UIPopMsg.Show("Automatic saving failed. Is the disk full?");
        }
    }
}
