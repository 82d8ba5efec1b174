namespace Client.Ui;

/// <summary>Scales a panel's effects, by a smaller factor on tall screens.</summary>
public sealed class UIPanelLotteryGiftParticleScale : ScriptBehaviour
{
    private const int TallScreenHeight = 1100;
    private const float TallScreenReduction = 0.18f;

    public float scale = 1;

    protected override void Start()
    {
        var factor = Screen.height > TallScreenHeight ? scale - TallScreenReduction : scale;
        foreach (var effect in GetComponentsInChildren<ParticleSystem>(true))
        {
            effect.transform.localScale *= factor;
        }
    }
}
