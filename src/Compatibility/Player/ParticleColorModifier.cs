namespace Client.Player;

/// <summary>Gives particles the color of the character that they belong to.</summary>
public sealed class ParticleColorModifier : ScriptBehaviour
{
    protected override void Start()
    {
        if (GetComponent<ParticleSystem>() is { } particles && transform.root.GetComponent<PlayerInfo>() is { } info)
        {
            particles.startColor = info.myEffectColor;
        }
    }
}
