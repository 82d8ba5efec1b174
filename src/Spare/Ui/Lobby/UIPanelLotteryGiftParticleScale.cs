/*
 * Multiplies the local scale of the particle systems on and below this object, inactive ones
 * included, once when it starts.
 */
namespace Client.Ui;

/// <summary>Makes a panel's effects smaller on high screens.</summary>
public sealed class UIPanelLotteryGiftParticleScale : ScriptBehaviour
{
    private const int HighScreen = 1100;
    private const float LessOnHigh = 0.18f;

    public float scale = 1;

    protected override void Start()
    {
        // With scale 1, a height of 1200 gives 0.82, while exactly 1100 still gives 1.
        var factor = Screen.height > HighScreen ? scale - LessOnHigh : scale;
        foreach (var effect in GetComponentsInChildren<ParticleSystem>(true))
        {
            effect.transform.localScale *= factor;
        }
    }
}
