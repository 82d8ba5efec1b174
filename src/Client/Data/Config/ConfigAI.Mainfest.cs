namespace Client.Data;

/// <content>The settings of behaviors. Areas are given as half of their width and height, times in seconds.</content>
public sealed partial class ConfigAI
{
    /// <summary>The settings of a bot's behaviors, and its skill.</summary>
    [Serializable]
    public sealed class ConfigAIMainfest
    {
        public CIdleBehavior idleStateConfig = new();
        public CChaseBehavior chaseStateConfig = new() { duration = 10 };
        public CSearchBehavior searchStateConfig = new();
        public CAttackBehavior attackStateConfig = new();
        public CRunBehavior runStateConfig = new();
        public CPickUpBehavior pickUpWeaponConfig = new() { duration = 10 };
        public CSkill skill = new();

        public static ConfigAIMainfest Create() => new();
    }

    /// <summary>The setting of behaviors that last for a time: after this many seconds, less important ones may take over, too.</summary>
    [Serializable]
    public class CAIBehaviorBase
    {
        public float duration;
    }

    /// <summary>How long the bot idles. A leaf is one way to idle: standing, running or punching the air, to the left (L) or to the right (R).</summary>
    [Serializable]
    public sealed class CIdleBehavior : CAIBehaviorBase
    {
        public CAIBehaviorBase idleLeafDuration = new() { duration = 3 };
        public CAIBehaviorBase idleLeafRunLDuration = new() { duration = 3 };
        public CAIBehaviorBase idleLeafRunRDuration = new() { duration = 3 };

        /// <summary>Unused: a punch into the air is over in a moment.</summary>
        public CAIBehaviorBase idleLeafAttackLDuration = new();
        public CAIBehaviorBase idleLeafAttackRDuration = new();

        public CIdleBehavior() => duration = 3;
    }

    [Serializable]
    public sealed class CChaseBehavior : CAIBehaviorBase;

    [Serializable]
    public sealed class CPickUpBehavior : CAIBehaviorBase;

    [Serializable]
    public sealed class CSearchBehavior
    {
        /// <summary>A bot with a gun shoots at rivals in this area.</summary>
        public Vector2 guardArea = new(20, 20);

        /// <summary>A bot without a gun ignores loose weapons while a rival is in this area.</summary>
        public Vector2 guardAreaS = new(3, 3);

        /// <summary>Where the bot sees loose weapons; being near enough along one of the two axes suffices.</summary>
        public Vector2 weaponCheckArea = new(20, 20);
    }

    [Serializable]
    public sealed class CAttackBehavior
    {
        /// <summary>Seconds between two punches.</summary>
        public float beatInterval = 0.1f;

        /// <summary>Only older configuration files have it; the ranges below replace it.</summary>
        public float shootInterval = 0.3f;

        /// <summary>Seconds between two shots, and between two bursts.</summary>
        public RangeF singleShootRange = new(0.5f, 1.2f);
        public RangeF multiShootRange = new(0.8f, 1.5f);

        /// <summary>Shots of a burst.</summary>
        public RangeF mulitBulletRange = new(3, 6);

        /// <summary>How far the bot aims above or below its target.</summary>
        public RangeF aimRange = new(0, 0.6f);
    }

    /// <summary>How far a bot looks ahead while it runs without a planned path.</summary>
    [Serializable]
    public sealed class CRunBehavior
    {
        /// <summary>Ahead, for walls and deadly objects.</summary>
        public RayConfig hRayConfig = new() { MaxLength = 3, color = Color.red };

        /// <summary>Down, for the ground of the next step. Only the y of its offset is used.</summary>
        public RayConfig vRayConfig = new() { MaxLength = 20, color = Color.green };

        /// <summary>Down, for ground behind a gap. Its offset isn't used.</summary>
        public RayConfig farRayConfig = new() { MaxLength = 20, color = Color.red, offset = new(7, 3) };
    }

    /// <summary>How well the bot fights.</summary>
    [Serializable]
    public sealed class CSkill
    {
        /// <summary>Seconds that the bot hesitates before it goes after a rival.</summary>
        public RangeF hesitation = new(0.3f, 1);

        /// <summary>Seconds after a jump in a race until the bot plans its next move. Without a value, its hesitation is used.</summary>
        public RangeF? glance;

        /// <summary>How often the bot checks the ground before a step, 0 to 1.</summary>
        public float care = 0.95f;

        /// <summary>Hops in each second of a fight.</summary>
        public float hops = 0.6f;
    }

    /// <summary>How a bot looks ahead, or down to the ground.</summary>
    [Serializable]
    public sealed class RayConfig
    {
        /// <summary>Moves the start of the ray ahead (x) and up (y).</summary>
        public Vector2 offset;
        public float MaxLength;

        /// <summary>Unused.</summary>
        public Color color;
    }

    [Serializable]
    public sealed class RangeF
    {
        public float min;
        public float max;

        public RangeF()
        {
        }

        public RangeF(float min, float max) => (this.min, this.max) = (min, max);

        /// <summary>A random number in the range.</summary>
        public float GetRandom() => Random.Range(min, max);

        /// <summary>A random whole number, below the upper end.</summary>
        public int GetRandomInt() => (int)max > (int)min ? Random.Range((int)min, (int)max) : (int)min;
    }
}
