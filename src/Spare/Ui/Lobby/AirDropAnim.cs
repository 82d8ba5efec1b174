/*
 * Moves a banner between x = 268 and x = -268, 15 seconds each way. Update places it from
 * _elapsedTime, and at each end swaps _side and starts the time again.
 */
namespace Client.Ui;

/// <summary>Slides a banner to and fro.</summary>
public sealed class AirDropAnim : ScriptBehaviour
{
    private const float DevWidth = 1136;
    private const float DevOffsetX = 300;
    private const float RoundTime = 15;
    /// <summary>
    /// 1136 / 2 - 300 = 268.
    /// </summary>
    private const float Reach = DevWidth / 2 - DevOffsetX;

    private float _elapsedTime;
    private float _side = Reach;

    protected override void Awake() => Place(_side);

    protected override void Update()
    {
        var way = _elapsedTime / RoundTime;
        if (way >= 1)
        {
            (_side, _elapsedTime) = (-_side, 0);
            // Nothing jumps: the next frame starts at the new _side, where this way ended.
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
