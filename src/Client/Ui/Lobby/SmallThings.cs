/*
 * Small independent helpers for the interface: a notice for an unfinished feature, a statue id
 * holder, a duration formatter and a moving banner. Only the banner keeps state from frame to
 * frame.
 */
using Client.Core;

namespace Client.Ui;

/// <summary>Stands where something is still to come.</summary>
public sealed class UIAddPhone : ScriptBehaviour
{
    public void OnClick() => UICommonDialog.ins?.ShowOK("尚未开放此功能，敬请期待", null, "提示");
}

/// <summary>Notes on a picture which statue it belongs to.</summary>
public sealed class ControllSpriteShowOrHide : ScriptBehaviour
{
    public int CurrentStatueID { get; set; }
}

/// <summary>Writes down for how long something is valid.</summary>
public static class TimeTransactor
{
    private const int Hour = 3600;
    private const int Day = 24 * Hour;

    /// <summary>
    /// Takes seconds and drops what is left below an hour: 93600 gives 1 day and 2 hours.
    /// </summary>
    public static string SceondToDayHour(int time) => time switch
    {
        < 0 => "Unlimited",
        0 => "OutOfDate",
        _ => Language.Say("时长：{0}天{1}时", time / Day, time % Day / Hour),
    };
}

/// <summary>Slides a banner to and fro.</summary>
public sealed class AirDropAnim : ScriptBehaviour
{
    private const float DevWidth = 1136;
    private const float DevOffsetX = 300;
    private const float RoundTime = 15;
    /// <summary>
    /// 1136 / 2 - 300 = 268, so the banner moves between x = 268 and x = -268.
    /// </summary>
    private const float Reach = DevWidth / 2 - DevOffsetX;

    private float _elapsedTime;
    private float _side = Reach;

    protected override void Awake() => Place(_side);

    protected override void Update()
    {
        var way = _elapsedTime / RoundTime;
        // After 15 seconds the side changes its sign, so the next slide starts where this one was
        // heading.
        if (way >= 1)
        {
            (_side, _elapsedTime) = (-_side, 0);
            return;
        }
        _elapsedTime += Time.deltaTime;
        Place(Mathf.Lerp(_side, -_side, way));
    }

    private void Place(float x)
    {
        var own = (RectTransform)transform;
        own.anchoredPosition = new Vector2(x, own.anchoredPosition.y);
    }
}
