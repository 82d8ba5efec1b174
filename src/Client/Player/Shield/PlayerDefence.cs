using Client.Data;
using Client.Multiplayer;
using Wire.Battle;

namespace Client.Player;

/// <summary>A character's shield. While it is up, it takes most hits of fighters and weapons, until it breaks or its time is over.</summary>
public sealed class PlayerDefence : ScriptBehaviour
{
    /// <summary>The shortest time from raising one shield to raising the next, whatever the <see cref="ShieldCooldown"/> of the controls says.</summary>
    private const float CooldownSeconds = 3;
    private const float OpeningSeconds = 0.2f;
    private const float ClosingSeconds = 1.4f;

    public AudioClip[] soundsArray = [];
    public AudioClip[] breakSounds = [];
    public int config_hp = 100;
    public float config_time = 4;

    [NotCloned] public int hp = 1;

    /// <summary>Seconds until it goes down by itself.</summary>
    [NotCloned] public float blockLeftTime;

    /// <summary>Seconds since it was last raised.</summary>
    [NotCloned] public float timeForLastDefenceRun = 1;
    /// <summary>The same, but long enough at first that the shield can be raised at once.</summary>
    [NotCloned] public float timeForUsed = CooldownSeconds;

    private PlayerRootScript _fighter = null!;
    private DefenceAnimation? _animation;

    /// <summary>True while the shield is up.</summary>
    [NotCloned] public bool isDefence { get; private set; }

    /// <summary>Raises the local player's shield if possible, and tells the other clients.</summary>
    public void SetUsed()
    {
        if (!isDefence && timeForUsed >= CooldownSeconds && _fighter.IsLocalPlayer)
        {
            DoBlockStart();
            SendSetUsed();
        }
    }

    /// <summary>Raises the shield on this client only.</summary>
    public void DoBlockStart()
    {
        if (isDefence || timeForUsed < CooldownSeconds || _fighter.info.isNotAlive)
        {
            return;
        }
        timeForLastDefenceRun = timeForUsed = 0;
        isDefence = true;
        hp = config_hp;
        blockLeftTime = config_time;
        PlaySound();
        _animation.Alive()?.StartAni();
    }

    public void SendSetUsed()
    {
        if (_fighter.IsLocalPlayer)
        {
            IBattleConnection.Live.Send(new ShieldRaised((byte)_fighter.syncPlayer.id));
        }
    }

    /// <summary>Called when a remote player has raised the shield.</summary>
    public void SyncStartBlock()
    {
        if (!_fighter.IsLocalPlayer)
        {
            DoBlockStart();
        }
    }

    /// <summary>Lets the shield take a hit instead of the body, which only gives off sparks.</summary>
    public void BlockHit(int damage, RigidbodiesBodyUnit part, Vector3 position, Vector3 direction)
    {
        Run();
        TakeDamage(damage);
        part.TakeDamageWithParticlePreShow(damage, position, direction);
    }

    public void TakeDamage(int damage)
    {
        if (isDefence && IBattleConnection.Live.IsHost)
        {
            hp = Math.Max(0, hp - damage);
            SendTakeDamage();
            if (hp == 0)
            {
                Over();
            }
        }
        _animation.Alive()?.PlayHit();
    }

    public void SendTakeDamage()
    {
        if (isDefence && IBattleConnection.Live.IsHost)
        {
            IBattleConnection.Live.Send(new ShieldTakeDamage((byte)_fighter.syncPlayer.id, (byte)Math.Min(hp, byte.MaxValue)));
        }
    }

    /// <summary>Applies the remaining hit points that the host has sent.</summary>
    public void SyncTakeDamageNet(int hp)
    {
        if (!isDefence)
        {
            return;
        }
        this.hp = Math.Max(0, hp);
        if (hp < 1)
        {
            Over();
        }
    }

    public void PlayHit()
    {
        if (hp > 0)
        {
            _animation.Alive()?.PlayHit();
        }
    }

    /// <summary>Plays the sound of a hit; logs an error if the shield has no sounds.</summary>
    public void Run()
    {
        if (soundsArray.Length == 0)
        {
            Debug.LogError("check block handler sounds", this);
        }
        PlaySound();
    }

    /// <summary>Ends the shield, with splinters.</summary>
    public void Over()
    {
        if (isDefence)
        {
            isDefence = false;
            if (hp == 0)
            {
                BattleSound.PlayRandom(_fighter, breakSounds);
            }
            _animation.Alive()?.EndAni();
            _animation.Alive()?.PlayBroken();
        }
    }

    public void SendBlockTimeOut()
    {
        if (_fighter.IsLocalPlayer)
        {
            IBattleConnection.Live.Send(new ShieldExpired((byte)_fighter.syncPlayer.id));
        }
    }

    public void SyncBlockTimeOut()
    {
        if (!_fighter.IsLocalPlayer)
        {
            Over();
        }
    }

    public void LoadConfig()
    {
        if (ConfigLoader.ins is { } loader && loader.GetConfig<ConfigShield>() is { } config)
        {
            (config_hp, config_time) = (config._ShieldHp, config._ShieldTime);
        }
    }

    /// <summary>Once in each physics step.</summary>
    internal void Tick(float dt)
    {
        timeForUsed += dt;
        timeForLastDefenceRun += dt;
        if (!isDefence)
        {
            return;
        }
        var before = blockLeftTime;
        blockLeftTime -= dt;
        if (blockLeftTime < 0)
        {
            Over();
            SendBlockTimeOut();
        }
        else if (Passes(config_time - OpeningSeconds))
        {
            _animation.Alive()?.PlayLoop();
        }
        else if (Passes(ClosingSeconds))
        {
            _animation.Alive()?.PlayEnd();
        }

        bool Passes(float moment) => before > moment && blockLeftTime <= moment;
    }

    protected override void Awake()
    {
        _fighter = GetComponent<PlayerRootScript>()!;
        _animation = GetComponentInChildren<DefenceAnimation>(true);
        LoadConfig();
    }

    private void PlaySound() => BattleSound.PlayRandom(_fighter, soundsArray);
}
