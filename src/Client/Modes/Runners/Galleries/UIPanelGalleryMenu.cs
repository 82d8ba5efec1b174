using Client.Core;
using Client.Data;
using Client.Match;

namespace Client.Modes;

/// <summary>The keys of both galleries: another map, and home.</summary>
public sealed class UIPanelGalleryMenu : ScriptBehaviour
{
    /// <summary>Real seconds between two maps.</summary>
    private const float Pause = 3;

    private float _since;

    public void OnClickNext()
    {
        if (Time.realtimeSinceStartup - _since < Pause)
        {
            UIPopMsg.Show("请勿点击过快!");
            return;
        }
        (GameMgr.ins?.ext as GalleryRunner)?.Next();
        SceneMgr.LoadLevel(SceneManager.activeScene.name);
    }

    public void OnClickReturn() => SceneMgr.LoadLevel("GameLogin");

    protected override void Start() => _since = Time.realtimeSinceStartup;
}
