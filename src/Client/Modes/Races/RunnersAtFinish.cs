using System.Collections;
using Client.MapObjects;
using Client.Match;
using Client.Player;

namespace Client.Modes;

/// <summary>
/// Holds runners at the finish while they watch those who still run, and protects them from all damage. The winner is celebrated on top of the finish;
/// later ones hang below it by one leg.
/// </summary>
internal sealed class RunnersAtFinish(ScriptBehaviour race)
{
    /// <summary>Seconds in which the runner is pulled up.</summary>
    private const float PullDuration = 0.7f;

    /// <summary>Real seconds for which winners see a close-up of themselves.</summary>
    private const float CloseUpSeconds = 2.5f;

    private readonly List<ConfigurableJoint> _joints = [];
    private readonly List<PlayerRootScript> _arrived = [];

    /// <param name="rank">1 for the first.</param>
    public void Add(PlayerRootScript fighter, int rank)
    {
        _arrived.Add(fighter);
        fighter.info.Invulnerability.Hold(race, blocksDeadlyDamage: true);
        if (rank > 1)
        {
            Hang(fighter);
            return;
        }
        // Only the winner sees the close-up: the other players are still running.
        VictoryCelebration.Show(GameMgr.ins!, [fighter], fighter.IsLocalPlayer ? CloseUpSeconds : 0);
    }

    public void ReleaseAll()
    {
        _joints.ForEach(static joint => Object.Destroy(joint));
        _joints.Clear();
        foreach (var fighter in _arrived)
        {
            if (fighter != null)
            {
                Object.DestroyImmediate(fighter.GetComponent<Cheering>());
                fighter.info.Invulnerability.Release(race);
            }
        }
        _arrived.Clear();
    }

    private void Hang(PlayerRootScript fighter)
    {
        var (hooks, seat) = (SyncMapObjectParkourFinalPoint.ins?.rigs ?? [], Math.Max(fighter.info.id_in_room, 1));
        if (hooks.Length > 3 && seat <= hooks.Length && fighter.GetComponentInChildren<TagPlayerLeftKnee>(true)?.GetComponent<Rigidbody>() is { } knee)
        {
            race.StartCoroutine(Pull(hooks[seat - 1], knee, BindJoint(hooks[seat - 1], knee)));
        }
        else
        {
            fighter.hipRig.isKinematic = true;
        }
    }

    private ConfigurableJoint BindJoint(Rigidbody hook, Rigidbody knee)
    {
        var joint = hook.gameObject.AddComponent<ConfigurableJoint>();
        joint.xMotion = joint.yMotion = joint.zMotion = ConfigurableJointMotion.Locked;
        joint.anchor = hook.transform.InverseTransformPoint(knee.position);
        joint.connectedBody = knee;
        _joints.Add(joint);
        return joint;
    }

    /// <summary>The hook moves until the knee is where the hook was.</summary>
    private static IEnumerator Pull(Rigidbody hook, Rigidbody knee, ConfigurableJoint joint)
    {
        var (from, offset) = (hook.position, hook.position - knee.position);
        offset.x = 0;
        for (var time = 0f; time < PullDuration && joint != null && hook != null; time += Time.fixedDeltaTime)
        {
            hook.MovePosition(from + offset * Easing.Evaluate(Ease.InOutQuad, time / PullDuration));
            yield return new WaitForFixedUpdate();
        }
    }
}
