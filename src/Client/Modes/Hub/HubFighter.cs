using Client.Core;
using Client.Data;
using Client.Match;
using Client.Player;

namespace Client.Modes;

/// <summary>The player's own fighter in the hub. When he dies he comes back from the sky.</summary>
internal sealed class HubFighter(SceneGameLogin hub)
{
    private const float SlowMotion = 0.3f;

    /// <summary>Seconds of the slowed time.</summary>
    private const float TimeToDie = 0.5f;

    private static readonly Vector3 RevivePos = new(0, 10, 6);

    private float _dieTime;
    private PlayerRootScript? _who;

    public PlayerRootScript? Who => _who == null ? null : _who;

    public bool HoldsWeapon => Who is { } who && who.aggress.attachedArmed is not null;

    public void Revive()
    {
        _who = Who ?? Characters.MakeSelf(1);
        if (_who == null)
        {
            return;
        }
        _who.gameObject.name += "Local";
        _who.transform.position = RevivePos;
        // Blows are for fun here; only who leaves the town has to die.
        _who.info.CanTakeDamage = false;
        PlayerRootScript.SetColor(_who, StaticData.colorId, ConstLayers.Player20);
    }

    public void Remove()
    {
        Object.Destroy(_who == null ? null : _who.gameObject);
        _who = null;
        EndDeath();
    }

    public void Run()
    {
        if (Who is not { info.isNotAlive: true } dead)
        {
            return;
        }
        GameSpeed.Hold(hub, SlowMotion);
        _dieTime += Time.deltaTime;
        if (_dieTime > TimeToDie)
        {
            EndDeath();
            Object.DestroyImmediate(dead.gameObject);
            Revive();
        }
    }

    private void EndDeath()
    {
        _dieTime = 0;
        GameSpeed.Release(hub);
    }
}
