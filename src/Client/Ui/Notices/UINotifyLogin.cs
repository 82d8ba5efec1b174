/*
 * Fetches the operator's news once, or takes the text kept from an earlier scene, and moves it to
 * the left through the banner. StartLaunch places the text, measures the way and sets the pass to
 * 1, which lets Update move it. After the third pass Update hides text and image and is idle
 * again.
 */
using Client.Core;
using Client.Data;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>Scrolls the operator's news three times through a banner in town.</summary>
public sealed class UINotifyLogin : SceneSingleton<UINotifyLogin>
{
    private const string FileName = "notify_login.txt";
    private const int MaxPasses = 3;

    public RectTransform? m_startPos;
    public RectTransform? m_endPos;

    /// <summary>Units a second.</summary>
    public float m_MoveSpeed = 15;

    /// <summary>The banner's frame.</summary>
    public GameObject? parentNode;

    private Text? _text;
    private Image? _img;
    /// <summary>
    /// 0 while nothing scrolls, otherwise the current pass from 1 to 3.
    /// </summary>
    private int _pass;
    private float _distance;

    /// <summary>The last news, kept when the scene changes.</summary>
    internal static string LatestNews { get; set; } = "";

    /// <summary>
    /// Touches only the frame; the pass and the text's position stay as they are.
    /// </summary>
    public void HideNotify() => ShowFrame(false);

    public void ResumeNotify() => ShowFrame(true);

    protected override void Start()
    {
        (_text, _img) = (GetComponentInChildren<Text>(), GetComponentInChildren<Image>());
        // The news stays off until the home screen's script sets IsRuntimeLite to false.
        if (DevConfig.IsRuntimeLite)
        {
            return;
        }
        if (LatestNews.Length > 0)
        {
            StartLaunch();
            return;
        }
        // Hidden until news arrives. If the answer is no news, the callback isn't called and the
        // banner stays hidden.
        SetVisible(false);
        StartCoroutine(ServerNews.Fetch(FileName, news =>
        {
            LatestNews = news;
            StartLaunch();
        }));
    }

    protected override void Update()
    {
        if (_pass == 0 || _text == null || m_startPos == null)
        {
            return;
        }
        var rect = _text.rectTransform;
        // Measures from the start position, so a pass ends once the text has moved farther than
        // _distance.
        if (MathF.Abs(rect.anchoredPosition.x - m_startPos.anchoredPosition.x) <= _distance)
        {
            rect.anchoredPosition += Vector2.left * (Time.deltaTime * m_MoveSpeed);
        }
        else if (_pass < MaxPasses)
        {
            _pass++;
            rect.anchoredPosition = m_startPos.anchoredPosition;
        }
        else
        {
            _pass = 0;
            SetVisible(false);
        }
    }

    private void ShowFrame(bool isShown)
    {
        if (parentNode != null)
        {
            parentNode.SetActive(isShown);
        }
    }

    /// <summary>Starts to scroll the news.</summary>
    private void StartLaunch()
    {
        if (_text == null || m_startPos == null || m_endPos == null)
        {
            return;
        }
        SetVisible(true);
        _text.text = LatestNews;
        _text.rectTransform.anchoredPosition = m_startPos.anchoredPosition;
        // The way between both marks plus the text's own width, so that its tail gets through too.
        // Marks at 400 and -400 and a text 300 wide give 1100 units, about 73 seconds at speed 15.
        _distance = _text.preferredWidth + MathF.Abs(m_endPos.anchoredPosition.x - m_startPos.anchoredPosition.x);
        _pass = 1;
    }

    private void SetVisible(bool visible)
    {
        foreach (var part in new Graphic?[] { _text, _img })
        {
            if (part != null)
            {
                part.gameObject.SetActive(visible);
            }
        }
    }
}
