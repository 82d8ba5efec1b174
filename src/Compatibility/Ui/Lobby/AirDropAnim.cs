/*
 * Moves the banner evenly from one side to the other in 15 seconds, then swaps the sides and
 * starts again.
 */
namespace Client.Ui;

/// <summary>Slides a banner to and fro.</summary>
public sealed class AirDropAnim : ScriptBehaviour
{
    private const float DesignWidth = 1136;
    private const float EdgeDistance = 300;
    private const float LoopSeconds = 15;
    /// <summary>
    /// 1136 / 2 - 300 = 268, so x runs between 268 and -268.
    /// </summary>
    private const float Reach = DesignWidth / 2 - EdgeDistance;

    private float _elapsedTime;
    private float _side = Reach;

    protected override void Awake() => SetPosition(_side);

    protected override void Update()
    {
        var progress = _elapsedTime / LoopSeconds;
        // Swapping the sides makes the end of this pass the start of the next, so the banner turns
        // round without a jump.
        if (progress >= 1)
        {
            (_side, _elapsedTime) = (-_side, 0);
            return;
        }
        _elapsedTime += Time.deltaTime;
        SetPosition(Mathf.Lerp(_side, -_side, progress));
    }

    private void SetPosition(float x)
    {
        var own = (RectTransform)transform;
        own.anchoredPosition = new Vector2(x, own.anchoredPosition.y);
    }
}
