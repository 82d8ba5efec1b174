using Client.Core;
using Client.MapEditor;

namespace Client.Modes;

/// <summary>The menu while players test the map that they are building.</summary>
public sealed class UIPanelPreviewMenu : ScriptBehaviour
{
    /// <summary>Seconds during which another click is ignored.</summary>
    private const float MinPublishInterval = 1;

    private double _lastPublishTime;

    /// <summary>Informs the scripts that the player wants to publish the map.</summary>
    public void OnClickDone()
    {
        if (Time.time - _lastPublishTime >= MinPublishInterval)
        {
            _lastPublishTime = Time.time;
            IScriptHost.Live?.CallGlobalFunction("MAP_EDITOR_PREVIEW_ON_CLICK_UPLOAD");
        }
    }

    public void OnClickEditAgain() => EditorCommands.Return();

    /// <summary>Opens the map's menu.</summary>
    public void OnClickReturn() => Base.Events.ins.FireLua("map_editor", "open_settings");

    protected override void Start()
    {
        // Only third-party scripts define IsUGCMap: with it they can hide the publish buttons.
        var canPublish = IScriptHost.Live?.CallBoolFunction("IsUGCMap") != true;
        transform.Find("btn_done")?.gameObject.SetActive(canPublish);
        transform.Find("btn_done (1)")?.gameObject.SetActive(canPublish);
    }
}
