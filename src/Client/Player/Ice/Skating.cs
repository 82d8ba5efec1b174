namespace Client.Player;

/// <summary>A zone of ice. Nobody can walk there: fighters slide along with a momentum that their steps only steer. It needs a trigger collider.</summary>
public sealed class Skating : ScriptBehaviour
{
    /// <summary>Physics steps for which fighters still count as on the ice after they have left it, since they hop a little while they slide.</summary>
    private const int StepsToLeave = 10;

    private readonly List<SkatingData> _skaters = [];

    /// <summary>How strongly fighters with full momentum are pushed along.</summary>
    public float forceFactor = 2800;

    /// <summary>The momentum that a fighter who stands on a slope begins with.</summary>
    public float slopeStartDisplacementFactor = 0.5f;

    /// <summary>The slope of the ice in radians.</summary>
    public float slopeRadian;

    /// <summary>The steepest slope that counts, as its tangent.</summary>
    public float slopeRadianForForceFactor = 3;

    protected override void OnTriggerEnter(Collider other)
    {
        if (FindCharacter(other) is not { } fighter)
        {
            return;
        }
        var data = Find(fighter);
        if (data is null)
        {
            _skaters.Add(data = new SkatingData(fighter));
        }
        data.Parts++;
        data.StepsOutside = 0;
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (FindCharacter(other) is not { } fighter)
        {
            return;
        }
        if (Find(fighter) is { Parts: > 0 } data)
        {
            data.Parts--;
        }
        else
        {
            // "The reference count of skating doesn't match."
            Debug.LogError("滑冰的引用计数对应不上");
        }
    }

    protected override void FixedUpdate()
    {
        for (var i = _skaters.Count - 1; i >= 0; i--)
        {
            var data = _skaters[i];
            if (data.Fighter == null)
            {
                _skaters.RemoveAt(i);
                continue;
            }
            Slide(data.Fighter);
            data.StepsOutside = data.Parts > 0 ? 0 : data.StepsOutside + 1;
            if (data.StepsOutside > StepsToLeave)
            {
                Release(data.Fighter);
                _skaters.RemoveAt(i);
            }
        }
    }

    protected override void OnDisable()
    {
        foreach (var data in _skaters)
        {
            if (data.Fighter != null)
            {
                Release(data.Fighter);
            }
        }
        _skaters.Clear();
    }

    private void Slide(PlayerRootScript fighter)
    {
        var state = fighter.mSkatingWidget;
        if (fighter.flyAble)
        {
            fighter.physics.move.rateForAdded = PhysicsMisc.Movetivation.FullRate;
            state.displacementFactor = 0;
            return;
        }
        // Where zones meet, the first one keeps the fighter.
        if (state.isOnIce && state.currentTakeEffectComponentInstanceID != GetInstanceID())
        {
            state.Next = this;
            return;
        }
        state.currentTakeEffectComponentInstanceID = GetInstanceID();
        fighter.physics.move.rateForAdded = 0;
        if (Math.Abs(state.displacementFactor) < 0.01f && slopeRadian > 0.01f)
        {
            state.displacementFactor = slopeStartDisplacementFactor;
        }
        var along = state.displacementFactor * forceFactor * Time.deltaTime;
        var slope = Math.Clamp(MathF.Tan(slopeRadian), -slopeRadianForForceFactor, slopeRadianForForceFactor);
        var push = new Vector3(0, slope * along, along);
        foreach (var body in fighter.allRigidbodies)
        {
            if (body != null)
            {
                body.AddForce(push, ForceMode.Acceleration);
            }
        }
    }

    private void Release(PlayerRootScript fighter)
    {
        var state = fighter.mSkatingWidget;
        if (state.currentTakeEffectComponentInstanceID != GetInstanceID())
        {
            return;
        }
        if (state.Next.Alive() is { } next && next != this && next.Find(fighter) is not null)
        {
            // Passes the fighter on at once: even one physics step on firm ground would change their momentum.
            state.currentTakeEffectComponentInstanceID = next.GetInstanceID();
            return;
        }
        fighter.physics.move.rateForAdded = PhysicsMisc.Movetivation.FullRate;
        state.currentTakeEffectComponentInstanceID = SkatingWidget.NoZone;
    }

    private SkatingData? Find(PlayerRootScript fighter) => _skaters.Find(data => ReferenceEquals(data.Fighter, fighter));

    // Held weapons don't count: they aren't in the object that contains the bodies.
    private static PlayerRootScript? FindCharacter(Collider part) =>
        CharacterLayers.Contains(part.gameObject.layer) && part.transform.parent is { name: PlayerRigidbodiesRoot.HolderName } holder
            ? holder.GetComponentInParent<PlayerRootScript>(true)
            : null;

    private sealed class SkatingData(PlayerRootScript fighter)
    {
        public PlayerRootScript Fighter { get; } = fighter;

        /// <summary>How many of the fighter's bodies are in the zone.</summary>
        public int Parts { get; set; }

        public int StepsOutside { get; set; }
    }
}
