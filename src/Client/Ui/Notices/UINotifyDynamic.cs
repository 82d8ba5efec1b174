/*
 * Polls the operator's text at start and then once a minute, and scrolls it when it differs from
 * the last one. The last text is static, so a new scene doesn't repeat it. Each new text replaces
 * a scroll that is still running.
 */
using System.Collections;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>Checks for news every minute, and scrolls each new text once through a short line.</summary>
public sealed class UINotifyDynamic : ScriptBehaviour
{
    private const string FileName = "notify_dynamic.txt";
    private const float Interval = 60;
    private const float SecondsPerCharacter = 0.16f;
    private const int WindowLength = 40;

    /// <summary>Scrolling ends when about this many characters are left.</summary>
    private const int TailLength = 5;

    private Text? _text;
    private Coroutine? _request;
    private float _time;

    /// <summary>The last news, kept when the scene changes.</summary>
    internal static string LatestNews { get; set; } = "";

    protected override void Start()
    {
        _text = GetComponentInChildren<Text>();
        RequestNews();
    }

    protected override void Update()
    {
        _time += Time.deltaTime;
        if (_time > Interval)
        {
            _time = 0;
            RequestNews();
        }
    }

    private void RequestNews()
    {
        // A request can outlast the interval, since it also waits for the server's address. No
        // second one starts meanwhile.
        if (_request is { isDone: false })
        {
            return;
        }
        _request = StartCoroutine(ServerNews.Fetch(FileName, news =>
        {
            if (news != LatestNews)
            {
                LatestNews = news;
                // Ends the previous scroll, so that two don't write to the same line.
                StopAllCoroutines();
                StartCoroutine(Show(news));
            }
        }));
    }

    private IEnumerator Show(string news)
    {
        for (var i = 0; i < news.Length - TailLength; i++)
        {
            yield return new WaitForSecondsRealtime(SecondsPerCharacter);
            // Each step drops one character at the front. With 45 characters there are 40 steps:
            // the first shows 40 characters, the 39th the last 7, and the 40th clears the line.
            SetText(i + 1 < news.Length - TailLength ? news.Substring(i, Math.Min(WindowLength, news.Length - i)) : "");
        }
    }

    private void SetText(string text)
    {
        if (_text != null)
        {
            _text.text = text;
        }
    }
}
