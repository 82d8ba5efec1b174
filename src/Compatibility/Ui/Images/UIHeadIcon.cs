using Client.Net;
using EngineApi.Lua;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>A player's portrait on a script's screen, which can be clicked.</summary>
public sealed class UIHeadIcon : ScriptBehaviour
{
    private LuaFunction? _click;

    /// <summary>The awaited image. List rows are reused for other players, so an image that was requested for the previous player must not be shown.</summary>
    private string? _requestedImage;

    public CircleImage? m_ImgHead;
    public Button? m_BtnBg;

    public void BindClickHandler(LuaFunction? luaFunction) => _click = luaFunction;

    public void SetImage(string? path, string? name)
    {
        _requestedImage = null;
        if (!string.IsNullOrEmpty(path) && !string.IsNullOrEmpty(name) && UIResourcesLoader.ins?.LoadSprite(path, name, ".png") is { } sprite)
        {
            Show(sprite);
        }
    }

    /// <summary>Shows the image that is cached under the name, or else downloads it.</summary>
    public void SetImageURL(string? url, string file_name)
    {
        if (!string.IsNullOrEmpty(url))
        {
            _requestedImage = file_name;
            HttpTaskMgr.ins?.AddTaskMultiSprite(url, file_name, sprite =>
            {
                if (_requestedImage == file_name)
                {
                    Show(sprite);
                }
            });
        }
    }

    protected override void Awake()
    {
        if (m_BtnBg == null)
        {
            Debug.LogError("UIHeadIcon can't find m_BtnBg");
            return;
        }
        m_BtnBg.onClick?.AddListener(() => _click?.TryCall());
    }

    protected override void OnDestroy() => _click?.Dispose();

    private void Show(Sprite sprite)
    {
        if (m_ImgHead != null)
        {
            m_ImgHead.overrideSprite = sprite;
        }
    }
}
