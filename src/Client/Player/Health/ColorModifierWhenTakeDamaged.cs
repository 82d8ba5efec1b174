using System.Collections;

namespace Client.Player;

/// <summary>Lets a whole character flash white for a moment after a hit, since white isn't among the players' colors.</summary>
public sealed class ColorModifierWhenTakeDamaged : ScriptBehaviour
{
    private const float FlashSeconds = 0.1f;

    private readonly List<(SolidRenderer Part, Color Color, float Glow, Material? Material)> _painted = [];
    private PlayerHealth _health = null!;

    /// <summary>False for a moment after the start, until the character has its colors.</summary>
    [NotCloned] public bool Run { get; private set; }

    protected override void Start()
    {
        _health = GetComponentInParent<PlayerHealth>()!;
        StartCoroutine(WaitForColors());
    }

    protected override void LateUpdate()
    {
        var isHurt = Run && _health.timeFromReduceHpFormHit < FlashSeconds;
        // Despite their names, ApplyNothing begins the flash and ApplyModifier ends it.
        if (isHurt && _painted.Count == 0)
        {
            ApplyNothing();
        }
        else if (!isHurt && _painted.Count > 0)
        {
            ApplyModifier();
        }
    }

    // The parts of a new character only get their colors after a moment.
    private IEnumerator WaitForColors()
    {
        yield return new WaitForSeconds(0.5f);
        Run = true;
    }

    /// <summary>Paints the character white.</summary>
    private void ApplyNothing()
    {
        foreach (var part in _health.GetComponentsInChildren<SolidRenderer>())
        {
            if (part is HoseRenderer or ShapeRenderer { outlineWidth: > 2 })
            {
                _painted.Add((part, part.color, part.glow, part.sharedMaterial));
                // The material's color would darken the flash.
                part.sharedMaterial = null;
                part.color = Color.white;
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
