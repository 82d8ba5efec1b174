using System.Collections;
using Client.Core;
using Client.Data;
using Client.MapObjects;
using Client.Maps;
using Client.Presentation;

namespace Client.MapEditor;

/// <summary>Sets up the editor, and backs up the map at regular intervals.</summary>
public sealed class MapEditorRunner : ScriptBehaviour
{
    private float _interval = 15;
    private float _time;
    private bool _isWriting;

    protected override void Start()
    {
        if (EditedMap.Current is { PendingMessage: { } message } edited)
        {
            UIPopMsg.Show(message);
            edited.PendingMessage = null;
        }
        if (FindObjectOfType<SceneLevelBackwardsRenderer>() is { } background && EditorView.ins is { } view)
        {
            ThemeBackground.Show(background, MapEditorConfig.CurrentSelectTheme);
            background.FollowCamera(view.transform);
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
            StartCoroutine(BackUp());
        }
    }

    /// <summary>Backs up the map when the window is closed, so that it can be restored at the next start.</summary>
    protected override void OnApplicationQuit() => EditedMap.BackUpNow();

    /// <summary>Backs up the map when the scene is left, for example by an invitation, so that the player can return to it.</summary>
    protected override void OnDestroy() => EditedMap.BackUpNow();

    private IEnumerator BackUp()
    {
        if (MapObjectRoot.ins is not { } root)
        {
            yield break;
        }
        // Only this step reads the scene: the text and the file are made on another thread.
        var writeBackup = root.Edited.PrepareBackup(root);
        var isWritten = false;
        _isWriting = true;
        yield return new WaitForThreadJob(() => isWritten = writeBackup());
        _isWriting = false;
        Base.Events.ins.FireLua("map_editor", isWritten ? "auto_save_ok" : "auto_save_error");
        if (!isWritten)
        {
            UIPopMsg.Show("Automatic saving failed. Is the disk full?");
        }
    }
}
