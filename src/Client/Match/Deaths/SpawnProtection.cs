using Client.Data;
using Client.Player;

namespace Client.Match;

/// <summary>Protects a fighter for some real seconds after the start of a race or a revival, and shows this with a bubble.</summary>
internal sealed class SpawnProtection : ScriptBehaviour
{
    private const float Duration = 5;

    private PlayerInfo? _player;
    private float _elapsed;

    /// <summary>Restarts the time for a fighter who is already protected.</summary>
    public static void Protect(PlayerRootScript fighter)
    {
        Remove(fighter);
        var bubble = EffectsLoader.ins?.LoadBattle("Effects_defense", true, fighter.hip.transform);
        if (bubble == null)
        {
            bubble = new GameObject(nameof(SpawnProtection));
            bubble.transform.SetParent(fighter.hip.transform, false);
        }
        var spawnProtection = bubble.AddComponent<SpawnProtection>();
        spawnProtection._player = fighter.info;
        fighter.info.Invulnerability.Hold(spawnProtection);
    }

    /// <summary>Ends the protection early, for example when the fighter dies.</summary>
    public static void Remove(PlayerRootScript fighter)
    {
        if (fighter.GetComponentInChildren<SpawnProtection>(true) is { } spawnProtection)
        {
            DestroyImmediate(spawnProtection.gameObject);
        }
    }

    protected override void Update()
    {
        // Slow motion doesn't prolong it, but a pause does.
        _elapsed += Time.timeScale > 0 ? Time.unscaledDeltaTime : 0;
        if (_elapsed >= Duration)
        {
            Destroy(gameObject);
        }
    }

    /// <summary>The bubble follows the hip, but doesn't turn with it.</summary>
    protected override void LateUpdate() => transform.rotation = Quaternion.identity;

    protected override void OnDestroy() => _player.Alive()?.Invulnerability.Release(this);
}
