using Client.Data;
using Client.Player;

namespace Client.Match;

/// <summary>Nobody can hurt whoever has just come into the level, for some real seconds; a bubble shows it.</summary>
internal sealed class Protection : ScriptBehaviour
{
    private const float Duration = 5;

    private PlayerInfo? _whom;
    private float _age;

    /// <summary>Begins anew for somebody who has one already.</summary>
    public static void Give(PlayerRootScript fighter)
    {
        Remove(fighter);
        var bubble = EffectsLoader.ins?.LoadBattle("Effects_defense", true, fighter.hip.transform);
        if (bubble == null)
        {
            bubble = new GameObject(nameof(Protection));
            bubble.transform.SetParent(fighter.hip.transform, false);
        }
        var protection = bubble.AddComponent<Protection>();
        protection._whom = fighter.info;
        fighter.info.Shelter.Hold(protection);
    }

    /// <summary>As when somebody dies in the bubble.</summary>
    public static void Remove(PlayerRootScript fighter)
    {
        if (fighter.GetComponentInChildren<Protection>(true) is { } protection)
        {
            DestroyImmediate(protection.gameObject);
        }
    }

    protected override void Update()
    {
        // Slow motion makes it no longer, but it waits while the game stands still.
        _age += Time.timeScale > 0 ? Time.unscaledDeltaTime : 0;
        if (_age >= Duration)
        {
            Destroy(gameObject);
        }
    }

    /// <summary>It hangs on the hip, but doesn't tumble about with it.</summary>
    protected override void LateUpdate() => transform.rotation = Quaternion.identity;

    protected override void OnDestroy() => _whom.Alive()?.Shelter.Release(this);
}
