using System.Globalization;
using Client.Core;

namespace Client.Presentation;

/// <summary>A big number near the bottom of the view, where it rarely covers a fighter. It looks equally large at any zoom.</summary>
public sealed class CountDownTimer : ScriptBehaviour
{
    private const float DefaultViewSize = 10;
    private const float VerticalOffset = -0.84f;

    /// <summary>In front of the sea and everything else in a level's foreground.</summary>
    private const float Depth = -3000;

    private TextMesh? _text;
    private AnimatorQueue? _animations;
    private int _lastLeftTime = -1;

    /// <summary>Shows the remaining seconds, with an animation whenever the number changes.</summary>
    public void SetLeftTime(int leftTime)
    {
        if (_text == null || _animations == null || leftTime < 0 || leftTime == _lastLeftTime)
        {
            return;
        }
        _lastLeftTime = leftTime;
        _text.text = leftTime.ToString(CultureInfo.InvariantCulture);
        _animations.Play("empty");
        _animations.Play("result_count_down");
    }

    protected override void Awake()
    {
        _text = GetComponentInChildren<TextMesh>(true);
        transform.Find("Caption")?.GetComponent<TextMesh>()?.text = Language.Translate("The match ends in");
        _animations = GetComponentInChildren<AnimatorQueue>(true);
    }

    protected override void LateUpdate()
    {
        if (Camera.main is { } camera)
        {
            transform.drawnRelativeTo = camera.transform;
            var middle = camera.transform.position;
            transform.position = new Vector3(Depth, middle.y + camera.orthographicSize * VerticalOffset, middle.z);
            transform.localScale = Vector3.one * (camera.orthographicSize / DefaultViewSize);
        }
    }
}
