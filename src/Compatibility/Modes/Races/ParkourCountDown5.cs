using System.Collections;
using Client.Core;
using Client.Presentation;

namespace Client.Modes;

/// <summary>A text in the level that counts down the seconds until a player is revived, and then vanishes.</summary>
public sealed class ParkourCountDown5 : ScriptBehaviour
{
    private const int Seconds = 5;

    private TextMesh? _text;

    public void SetText(string text)
    {
        if (this._text != null)
        {
            this._text.text = text;
        }
    }

    public void StartWithReviveMode() => StartCoroutine(CountDown());

    protected override void Awake()
    {
        _text = GetComponentInChildren<TextMesh>(true);
        this.FetchComponent<DestroyWhenSceneChanged>();
    }

    private IEnumerator CountDown()
    {
        for (var remaining = Seconds; remaining > 0; remaining--)
        {
            SetText(Language.Translate("{0}秒后复活", remaining));
            yield return new WaitForSecondsRealtime(1);
        }
        Destroy(gameObject);
    }
}
