namespace Client.MapObjects;

/// <summary>A beam that warns before it shows, and works the jaws that it hangs on: they only move while it shines.</summary>
public sealed class ConfigableLaserObject : BlinkingBeam
{
    private const int WarmUp = 3;
    private const float WarningTime = 2;

    /// <summary>Glows before the beam comes.</summary>
    public GameObject? particleObject;

    private ClincherCmd? clincherCmd;
    private ParticleSystem? particleSystem;
    private bool ParticlePlay;

    protected override void OnStart()
    {
        clincherCmd = transform.parent?.GetComponent<ClincherCmd>();
        LetJawsMove(false);
        particleSystem = particleObject == null ? null : particleObject.GetComponentInChildren<ParticleSystem>(true);
        if (particleSystem != null)
        {
            particleSystem.Stop();
        }
        base.OnStart();
    }

    protected override void OnBlinkTime()
    {
        if (!ParticlePlay && timeBlink > ShowModeBlinkTimeShow + ShowModeBlinkTimeHide - WarningTime)
        {
            SendMapCustomCmd(WarmUp);
        }
    }

    protected override void OnSyncMapCustomCmd(int cmd)
    {
        base.OnSyncMapCustomCmd(cmd);
        if (cmd == WarmUp)
        {
            ParticlePlay = true;
            if (particleSystem != null)
            {
                particleSystem.Play();
            }
        }
        else
        {
            LetJawsMove(cmd == Show);
            ParticlePlay &= cmd != Show;
        }
    }

    private void LetJawsMove(bool move)
    {
        if (clincherCmd != null)
        {
            clincherCmd.canHandle = move;
        }
    }
}
