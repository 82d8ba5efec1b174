using System.Collections;
using Client.Multiplayer;

namespace Client.Player;

/// <summary>
/// Lets a whole character flash white for a moment after a hit, since white isn't among the players' colors, and dark red again and again while they have few
/// hit points left.
/// </summary>
public sealed class ColorModifierWhenTakeDamaged : ScriptBehaviour
{
    private const float FlashSeconds = 0.1f;

    /// <summary>The part of the hit points at which the red flashes begin: three more punches knock the character out.</summary>
    private const float LowHealthRate = 0.3f;
    private const float LowHealthFlashSeconds = 0.15f;
    private const float LowHealthFlashInterval = 0.8f;

    /// <summary>Darker than all players' colors, so that it can be seen on the red ones, and by people who can't tell red from green.</summary>
    private static readonly Color s_lowHealthColor = new Color32(140, 0, 28, 255);

    private readonly List<(LitRenderer Part, Color Color, float Glow, Material? Material)> _painted = [];
    private PlayerRootScript _fighter = null!;
    private Color? _flash;

    /// <summary>False for a moment after the start, until the character has its colors.</summary>
    [NotCloned] public bool Run { get; private set; }

    protected override void Start()
    {
        _fighter = GetComponentInParent<PlayerRootScript>()!;
        StartCoroutine(WaitForColors());
    }

    protected override void LateUpdate()
    {
        var flash = Run ? GetFlash() : null;
        if (flash == _flash)
        {
            return;
        }
        _flash = flash;
        // Despite their names, ApplyNothing begins a flash and ApplyModifier ends it.
        ApplyModifier();
        if (flash is not null)
        {
            ApplyNothing();
        }
    }

    private Color? GetFlash()
    {
        var health = _fighter.health;
        var sinceHit = health.timeFromReduceHpFormHit;
        if (sinceHit < FlashSeconds)
        {
            return Color.white;
        }
        var hasLowHealth = health.hp > 0 && health.hp <= LowHealthRate * health.fullHp && !IMatch.IsWaitingForLevel && !_fighter.IsCelebrating;
        return hasLowHealth && sinceHit % LowHealthFlashInterval > LowHealthFlashInterval - LowHealthFlashSeconds ? s_lowHealthColor : null;
    }

    // The parts of a new character only get their colors after a moment.
    private IEnumerator WaitForColors()
    {
        yield return new WaitForSeconds(0.5f);
        Run = true;
    }

    /// <summary>Paints the character in the color of the flash.</summary>
    private void ApplyNothing()
    {
        foreach (var part in _fighter.GetComponentsInChildren<LitRenderer>())
        {
            // The marks over the head keep their colors, which tell friends from enemies.
            if (part is HoseRenderer or ShapeRenderer { outlineWidth: > 2 } && part.GetComponentInParent<CharacterMiscSet>() is null)
            {
                _painted.Add((part, part.color, part.glow, part.sharedMaterial));
                // The material's color would darken the flash.
                part.sharedMaterial = null;
                part.color = _flash!.Value;
                part.glow = 0.6f;
            }
        }
    }

    /// <summary>Restores the colors.</summary>
    private void ApplyModifier()
    {
        foreach (var (part, color, glow, material) in _painted)
        {
            if (part != null)
            {
                (part.color, part.glow, part.sharedMaterial) = (color, glow, material);
            }
        }
        _painted.Clear();
    }
}
