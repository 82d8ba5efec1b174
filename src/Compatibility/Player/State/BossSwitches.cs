using System.Collections;

namespace Client.Player;

/// <summary>Changes the character that it is added to, then removes itself.</summary>
public abstract class BossSwitch(bool waitsForFrameEnd) : ScriptBehaviour
{
    protected abstract void Switch(PlayerRootScript fighter);

    protected override void Start() => StartCoroutine(Run());

    private IEnumerator Run()
    {
        if (waitsForFrameEnd)
        {
            yield return new WaitForEndOfFrame();
        }
        if (GetComponent<PlayerRootScript>() is { } fighter)
        {
            Switch(fighter);
        }
        Destroy(this);
    }
}

/// <summary>Makes the character the boss.</summary>
public sealed class ChangeToBoss() : BossSwitch(waitsForFrameEnd: false)
{
    protected override void Switch(PlayerRootScript fighter) => fighter.ChangeToBoss();
}

/// <summary>Makes the character an opponent of a boss.</summary>
public sealed class ChangeToBossNormal() : BossSwitch(waitsForFrameEnd: false)
{
    protected override void Switch(PlayerRootScript fighter) => fighter.ChangeToBossNormal();
}

/// <summary>Makes the boss an ordinary fighter again.</summary>
public sealed class DeChangeToBoss() : BossSwitch(waitsForFrameEnd: true)
{
    protected override void Switch(PlayerRootScript fighter) => fighter.CancleBoss();
}

/// <summary>Makes an opponent of a boss an ordinary fighter again.</summary>
public sealed class DeChangeToBossNormal() : BossSwitch(waitsForFrameEnd: true)
{
    protected override void Switch(PlayerRootScript fighter) => fighter.CancleBossNormal();
}
