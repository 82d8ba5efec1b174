using Client.Player;

namespace Client.Weapons;

/// <summary>Sticks to a character that was hit and pushes him on and on.</summary>
public sealed class AddForceToPlayer : ScriptBehaviour
{
    private const float Pause = 0.1f;
    private const float Speed = 10;

    private PlayerRootScript? target;
    private Vector3 force;
    private float time;

    public void Init(PlayerRootScript target, Vector3 force) => (this.target, this.force) = (target, force);

    protected override void FixedUpdate()
    {
        time += Time.fixedDeltaTime;
        if (time <= Pause)
        {
            return;
        }
        time = 0;
        if (target != null)
        {
            BodyPush.Impulse(target.rigTorso, force * (Speed * target.rigTorso.mass));
        }
    }
}
