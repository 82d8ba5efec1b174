/*
 * Runs short simulated fights to check how a weapon in a fighter's hands turns, fires, strikes,
 * meets walls and follows network messages. A test builds walls and fighters with helpers that
 * come with WeaponTest, sets an aim or presses an input, advances time with RunSteps or
 * RunSeconds, and then reads transforms, ammunition, health or sent messages. The order of input,
 * time and check is therefore part of what is tested: some checks come straight after a call,
 * before any time has passed. Angles are in degrees, with 0 towards negative z and 180 towards
 * positive z, which decides where targets and walls stand.
 */
using Base;
using Client.Data;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;
using Client.Weapons;
using Wire.Battle;

namespace Client.Tests.Weapons;

public sealed class HeldWeaponTests : WeaponTest
{
    /// <summary>
    /// A weapon gets 0.4 seconds for each new aim and must then point within 5 degrees of it. The
    /// head height is checked as well, because a gun that reaches its aim by toppling its owner
    /// would pass the angle check alone.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(5)]
    [InlineData(12)]
    public void GunsTurnToTheAim(int weaponId)
    {
        var fighter = CreatePlayer(Vector3.zero, 0, weaponId);
        // Each turn starts from the pose that the one before has left, so the order counts: it has
        // a repeated aim, half turns (0 to 180) and shorter turns (85 to 40).
        foreach (var degrees in new[] { 0, 0, 180, 330, 0, 180, 210, 140, 85, 40 })
        {
            Aim(fighter, degrees);
            RunSeconds(0.4f);
            var aim = fighter.aggress.miaTargetTransform!.forward;
            var angle = Vector3.Angle(fighter.aggress.attachedArmed!.transform.forward, aim);
            Assert.True(angle < 5, $"{angle} degrees off at {degrees}");
            Assert.True(GetHeadHeight(fighter) > 1.5f, $"fell over at {degrees}");
        }
    }

    /// <summary>The gun turns more slowly than the fighter. When the fighter turns back, the gun may only be halfway, or a wall may have stopped it.</summary>
    [Theory]
    [InlineData(1, 2)]
    [InlineData(6, 2)]
    [InlineData(12, 2)]
    [InlineData(2, 2)]
    [InlineData(1, 0.06f)]
    [InlineData(1, 2, true)]
    public void ShotsHitRightAfterTurning(int weaponId, float secondsAway, bool isAtWall = false)
    {
        // At the wall, the box is centred at z = -1.2 and is 1 deep, so its near face is at -0.7,
        // within reach of a gun that turns towards 0 degrees. At -50 it is out of the way.
        CreateBox(new Vector3(0, 1.5f, isAtWall ? -1.2f : -50), new Vector3(4, 3, 1));
        var (shooter, target) = (CreatePlayer(Vector3.zero, 0, weaponId), CreatePlayer(new Vector3(0, 0, 5), 1));
        Aim(shooter, 180);
        RunSeconds(2);
        Aim(shooter, 0);
        shooter.playerOpt.input = new MoveInput(isAtWall ? 1 : 0, 0, false);
        RunSeconds(secondsAway);
        Aim(shooter, 180);
        // Movement ends before the shot, so that only the turn back to 180 degrees is left to
        // disturb the gun.
        shooter.playerOpt.input = default;
        shooter.playerOpt.fire.Press();
        shooter.playerOpt.fire.Release();
        shooter.aggress.FirePressUp();
        // A single step passes between click and checks. The attack, the gun's direction and the
        // start of the shot must all be right in that step, without time for the gun to catch up.
        RunSteps(1);
        Assert.True(shooter.aggress.GetAggressStatus());
        var weapon = shooter.aggress.attachedArmed!.transform;
        Assert.InRange(Vector3.Angle(weapon.forward, shooter.aggress.aim), 0, 5);
        // No barrel is below the hand.
        Assert.InRange(Object.FindObjectsOfType<Shot>().Single().transform.position.y - weapon.position.y, 0, 0.5f);
        // The target stands 5 units away in the direction of 180 degrees, so the shot needs some
        // time to arrive.
        RunSeconds(1);
        Assert.True(target.health.hp < 100);
    }

    /// <summary>The shooter's hand has got through the wall.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(4)]
    public void ShotsDoNotPassThroughWalls(int weaponId)
    {
        var (shooter, target) = (CreatePlayer(Vector3.zero, 0, weaponId), CreatePlayer(new Vector3(0, 0, -3), 1));
        Aim(shooter, 0);
        RunSeconds(1);
        // Built only after the arm is stretched out. The wall is 0.1 thick and centred 0.3 in
        // front of the torso, so it fills the space from 0.25 to 0.35 and separates the body from
        // the hand.
        CreateBox(new Vector3(0, 2, shooter.rigTorso.position.z - 0.3f), new Vector3(4, 4, 0.1f));
        shooter.playerOpt.fire.Press();
        shooter.playerOpt.fire.Release();
        RunSeconds(1);
        // Both values are needed: a gun that refuses to fire would also leave the target at 100.
        Assert.Equal((true, 100), (shooter.aggress.GetAggressStatus(), target.health.hp));
    }

    /// <summary>The gun, with its muzzle flash, used to go back to the previous aim, while the shot flew in the new direction.</summary>
    [Theory]
    [InlineData(235, 50, 35)]
    [InlineData(180, 1.3f, 90)]
    public void BlockedGunsStayNearTheirAim(float degrees, float wallZ, float maxAngle)
    {
        // For 180 degrees, the wall's near face is at z = 0.8, right in the gun's way. The aim of
        // 235 degrees points obliquely downwards instead, and the wall is too far away to matter.
        CreateBox(new Vector3(0, 2, wallZ), new Vector3(4, 4, 1));
        var shooter = CreatePlayer(Vector3.zero, 0, 2);
        Aim(shooter, 0);
        RunSeconds(1);
        Aim(shooter, degrees);
        shooter.playerOpt.fire.Press();
        shooter.playerOpt.fire.Release();
        shooter.aggress.FirePressUp();
        RunSteps(1);
        var gun = shooter.aggress.attachedArmed!.transform;
        // The lower limit of 1 degree makes sure that the gun really was held back. If it reached
        // its aim, the case would no longer test a blocked gun.
        Assert.InRange(Vector3.Angle(gun.forward, shooter.aggress.aim), 1, maxAngle);
        // The gun must have a free direction: a ray from the torso along the barrel has to travel
        // 1.5 units without touching anything solid.
        Assert.False(Physics.Raycast(shooter.rigTorso.position, gun.forward, 1.5f, ConstLayers.Solid));
    }

    [Fact]
    public void GunsFireAtOnceWhileTracking()
    {
        var fighter = CreatePlayer(Vector3.zero, 0, 1);
        Aim(fighter, 180);
        RunSeconds(1);
        var degrees = 180f;
        // Follow changes the captured angle by 4 degrees per step, so these 20 steps take the aim
        // from 180 to 100. The click is then followed by one step, at 96 degrees, in which the
        // shot has to come although the gun is still turning.
        RunSteps(20, Follow);
        fighter.playerOpt.fire.Press();
        fighter.playerOpt.fire.Release();
        RunSteps(1, Follow);
        Assert.True(fighter.aggress.GetAggressStatus());

        void Follow() => Aim(fighter, degrees -= 4);
    }

    /// <summary>The gun used to fall behind between two shots, and jump to the aim with the next one.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(10)]
    public void FiringGunsKeepTracking(int weaponId)
    {
        // The connection records what is sent. This lets the test pass the fighter's own status on
        // to the copy, as if the copy were shown to another player.
        var connection = Connect(isHost: false);
        var (fighter, copy) = (CreatePlayer(Vector3.zero, 0, weaponId), CreatePlayer(new Vector3(0, 0, -6), 1, weaponId));
        Aim(fighter, 180);
        RunSeconds(1);
        fighter.playerOpt.fire.Press(heldSeconds: 1);
        // The aim goes from 180 to 120 degrees in 30 steps of 2, while the trigger is held. The
        // last direction of the copy is kept to measure its turn per step.
        var (degrees, seen) = (180f, GetDirection(copy));
        RunSteps(30, () =>
        {
            // Compared before the aim moves on, so the gun is measured against the aim set by the
            // previous call, not one it has had no time to follow.
            Assert.InRange(Vector3.Angle(GetDirection(fighter), fighter.aggress.aim), 0, 3);
            Aim(fighter, degrees -= 2);
            // Others see it turn as evenly.
            Assert.InRange(Vector3.Angle(GetDirection(copy), seen), 0, 4);
            seen = GetDirection(copy);
            // The copy stands 6 units from the fighter. Its own position replaces the sent one,
            // since it would otherwise be called to the fighter's place and its movement would mix
            // with the turning.
            copy.syncPlayer.SyncNewPlayerStstus(
                connection.Sent.OfType<LocalPlayerStatus>().Last().Status with { Position = new(copy.syncPlayer.MeanPosition) });
        });

        static Vector3 GetDirection(PlayerRootScript shooter) => shooter.aggress.attachedArmed!.transform.forward;
    }

    [Theory]
    [InlineData(1)]
    [InlineData(12)]
    public void HeldWeaponsDoNotMoveFighters(int weaponId)
    {
        var fighter = CreatePlayer(Vector3.zero, 0, weaponId);
        foreach (var degrees in new[] { 0, 80, 180 })
        {
            Aim(fighter, degrees);
            RunSeconds(2);
            // Taken two seconds after the turn, so that swaying from the turn itself isn't
            // counted. The next five seconds may add at most 0.2 units in either direction.
            var position = fighter.hipRig.position.z;
            RunSeconds(5);
            Assert.InRange(fighter.hipRig.position.z - position, -0.2f, 0.2f);
        }
    }

    [Fact]
    public void HeavyWeaponsDoNotLowerJumps()
    {
        var fighter = CreatePlayer(Vector3.zero, 0, 12);
        RunSeconds(1);
        var position = fighter.hipRig.position.y;
        var top = position;
        fighter.playerOpt.input = new MoveInput(0, 0, Jump: true);
        // The highest point lies somewhere within the jump, so it is collected while time runs.
        // Reading the height afterwards would show the fighter on the way down or on the ground.
        RunSeconds(0.6f, () => top = Math.Max(top, fighter.hipRig.position.y));
        // The range is narrow on both sides: a weapon that makes jumps higher fails as well.
        Assert.InRange(top - position, 2.5f, 2.7f);
    }

    [Theory]
    [InlineData(4)]
    [InlineData(5)]
    public void RecoilDoesNotCarryFightersAway(int weaponId)
    {
        var fighter = CreatePlayer(Vector3.zero, 0, weaponId);
        Aim(fighter, 0);
        RunSeconds(1);
        var position = fighter.hipRig.position.z;
        // Attack is called once per step until the ammunition is gone. A call that comes too early
        // to fire only costs another round of the loop.
        while (fighter.aggress.bulletNumLeft > 0)
        {
            fighter.aggress.Attack();
            RunSteps(1);
        }
        RunSeconds(1);
        // Aiming at 0 degrees means that recoil pushes towards positive z. The whole magazine may
        // move the fighter by up to 2 units, but not forwards.
        Assert.InRange(fighter.hipRig.position.z - position, 0, 2);
    }

    /// <summary>The next click used to throw the hammer away before its last blow had landed.</summary>
    [Fact]
    public void LastHammerBlowLandsDespiteFastClicks()
    {
        var attacker = CreatePlayer(Vector3.zero, 0, 9);
        Aim(attacker, 0);
        RunSeconds(1);
        var target = CreatePlayer(new Vector3(0, 0, -1.5f), 1);
        RunSeconds(0.8f);
        // Takes away all blows but one without swinging, so that the following attack is the last
        // one.
        while (attacker.aggress.bulletNumLeft > 1)
        {
            attacker.aggress.UseBulletOne();
        }
        attacker.aggress.Attack();
        RunSteps(3);
        // Stands for the next click, three steps into the swing. It must leave the hammer in
        // place, or the blow below never lands.
        attacker.aggress.CheckBullet();
        RunSeconds(0.5f);
        // The blow takes 40 of 100 health. Only after it has landed is the result of CheckBullet
        // tested.
        Assert.Equal(60, target.health.hp);
        Assert.True(attacker.aggress.CheckBullet());
    }

    [Fact]
    public void PickingUpWeaponsDoesNotMoveFighters()
    {
        var fighter = CreatePlayer(Vector3.zero);
        // Far from the origin, so that a weapon which starts at the origin and pulls its new owner
        // there would be noticed.
        fighter.MoveHipTo(new Vector3(0, 1, -12));
        RunSeconds(1);
        fighter.aggress.AssignArmer(1);
        // The next frame may come before the next physics step.
        Assert.InRange(Vector3.Distance(fighter.rigTorso.position, fighter.aggress.attachedArmed!.transform.position), 0, 1);
        RunSeconds(1);
        Assert.InRange(fighter.hipRig.position.z, -12.3f, -11.7f);
    }

    [Fact]
    public void LaserSightsEndAtWallsFromTheFirstFrame()
    {
        CreateBox(new Vector3(0, 5, 6), new Vector3(20, 10, 1));
        var fighter = CreatePlayer(Vector3.zero);
        RunSeconds(1);
        fighter.aggress.AssignArmer(5);
        // No step runs after AssignArmer, so the length must already be right when that call
        // returns.
        Assert.InRange(fighter.GetComponentInChildren<SnipeRayLine>()!.transform.localScale.x, 8, 12);
    }

    [Fact]
    public void RunningCopiesPointNewGunsAtTheirAim()
    {
        Connect(isHost: false);
        var other = CreatePlayer(Vector3.zero, 1);
        for (var step = 0; step < 100; step++)
        {
            // The gun arrives in the middle of the run, at z = -8. The position then moves on by
            // 0.2 per step to -12 at step 60, and stays there for the remaining steps, so both
            // running and stopping can disturb the gun.
            if (step == 40)
            {
                other.aggress.AssignArmer(1);
            }
            var position = new Vector3(0, 1, -0.2f * Math.Min(step, 60));
            other.syncPlayer.SyncNewPlayerStstus(new PlayerStatus(new(position), 0, 0, new(Vector3.back), AttackState.None, default, default));
            RunSteps(1);
        }
        Assert.InRange(Vector3.Angle(other.aggress.attachedArmed!.transform.forward, Vector3.back), 0, 5);
        // KeepsUpright is on the gun's model, which is in front of their chest, not behind it: a smaller x is nearer.
        Assert.True(other.GetComponentInChildren<KeepsUpright>()!.transform.position.x < 0);
    }

    [Theory]
    [InlineData(2)]
    [InlineData(10)]
    public void FiringSoundsStopOnPauseAndThrow(int weaponId)
    {
        new GameObject("Settings").AddComponent<Settings>();
        var fighter = CreatePlayer(Vector3.zero, 0, weaponId);
        fighter.playerOpt.fire.Press(heldSeconds: 1);
        RunSeconds(0.6f);
        Assert.True(IsLooping());
        // The looping sound has to stop while time stands still. It must also return afterwards,
        // or the check after the throw would pass just because the pause had silenced it for good.
        Time.timeScale = 0;
        Game.Run(0.5f);
        Assert.False(IsLooping());
        Time.timeScale = 1;
        RunSeconds(0.6f);
        Assert.True(IsLooping());
        fighter.aggress.ThrowWeapon();
        RunSeconds(0.2f);
        Assert.False(IsLooping());

        // A fighter may have several audio sources; one that loops and plays is enough.
        bool IsLooping() => fighter.GetComponentsInChildren<AudioSource>().Any(static source => source is { loop: true, isPlaying: true });
    }

    /// <param name="shots">How many shots the sniper rifle has fired.</param>
    [Theory]
    [InlineData(0, 1, true)]
    [InlineData(0, 4, false)]
    [InlineData(1, 1, false)]
    public void ReadySoundPlaysOnlyForOwnLoadedWeapon(int seat, int shots, bool isHeard)
    {
        new GameObject("Settings").AddComponent<Settings>().SetEffectVolume(1);
        var fighter = CreatePlayer(Vector3.zero, seat, 5);
        RunSeconds(2);
        for (var shot = 0; shot < shots; shot++)
        {
            fighter.aggress.UseBulletOne();
        }
        fighter.aggress.attachedArmed!.WillAttackThisArmerInterface(false, default, default);
        RunSeconds(0.7f);
        // Sounds that started within 0.7 seconds of the attack call are already in this number.
        // What counts is a voice added in the following 0.2 seconds: one for the own rifle after
        // one used shot, none after four used shots or for seat 1.
        var before = fighter.audioSource!.voiceCount;
        RunSeconds(0.2f);
        Assert.Equal(isHeard ? before + 1 : before, fighter.audioSource.voiceCount);
    }

    [Fact]
    public void LosingAWeaponDoesNotCausePunches()
    {
        var fighter = CreatePlayer(Vector3.zero, 0, 2);
        fighter.playerOpt.fire.Press(heldSeconds: 1);
        RunSeconds(0.6f);
        fighter.playerOpt.fire.Release();
        RunSeconds(1);
        // Forgets the attacks so far.
        fighter.aggress.GetAggressStatus();
        // No button is pressed any more, so an attack request left over from firing would now show
        // up as a punch with empty hands.
        fighter.aggress.GiveupArm();
        RunSeconds(0.5f);
        Assert.False(fighter.aggress.GetAggressStatus());
    }

    /// <summary>The second attack is requested a fraction of a second before a pistol or a hammer is ready again.</summary>
    [Theory]
    [InlineData(1, 0.1f, 2)]
    [InlineData(9, 0.1f, 2)]
    [InlineData(9, 0.2f, 1)]
    public void OnlySlightlyEarlyAttacksAreBuffered(int weaponId, float early, int attacks)
    {
        var fighter = CreatePlayer(Vector3.zero, 0, weaponId);
        RunSeconds(2);
        var count = 0;
        // The second click comes this long after the first. If it is 0.1 seconds early, it is kept
        // and carried out within the half second that follows, which makes two attacks. With 0.2
        // seconds, the hammer drops it and the count stays at one.
        Attack(fighter.aggress.attachedArmed!.timeForCountDown - early);
        Attack(0.5f);
        Assert.Equal(attacks, count);

        void Attack(float wait)
        {
            fighter.playerOpt.fire.Press();
            fighter.playerOpt.fire.Release();
            // GetAggressStatus forgets an attack once it has been read, so asking again and again
            // counts attacks, not the time they take.
            RunSeconds(wait, () => count += fighter.aggress.GetAggressStatus() ? 1 : 0);
        }
    }

    /// <summary>The message about the first shot took a little longer than that about the second.</summary>
    [Fact]
    public void BotShotsMayArriveCloseTogether()
    {
        Connect(isHost: false);
        var bot = CreatePlayer(Vector3.zero, 1, 1);
        bot.IsAI = true;
        RunSeconds(1);
        var ammo = bot.aggress.bulletNumLeft;
        bot.syncPlayer.SyncPlayerAttackShoot(Vector3.up, Vector3.forward);
        // The second report comes after 80 percent of the weapon's waiting time. Both shots must
        // still use ammunition, with no time passing after the second report.
        RunSeconds(bot.aggress.attachedArmed!.timeForCountDown * 0.8f);
        bot.syncPlayer.SyncPlayerAttackShoot(Vector3.up, Vector3.forward);
        Assert.Equal(ammo - 2, bot.aggress.bulletNumLeft);
    }

    [Fact]
    public void TooEarlyRemoteShotFiresOnceWhenReportedAgain()
    {
        Connect(isHost: true);
        var other = CreatePlayer(Vector3.zero, 1, 10);
        RunSeconds(1);
        var ammo = other.aggress.bulletNumLeft;
        // The status repeats the last shot, and the number makes its position differ from that of
        // the shot before. Shot 2 follows shot 1 with no time between them, so it is too early at
        // first; its repeats let it fire, but only once. Two rounds are gone in the end, not four.
        foreach (var shot in new[] { 1, 2, 2, 2 })
        {
            other.syncPlayer.SyncNewPlayerStstus(
                new PlayerStatus(new(Vector3.up), 0, 0, new(Vector3.forward), AttackState.Shot, new(shot * Vector3.up), new(Vector3.forward)));
            RunSeconds(shot == 1 ? 0 : 0.04f);
        }
        Assert.Equal(ammo - 2, other.aggress.bulletNumLeft);
    }

    /// <summary>The punch was on its way when the fighter got the weapon.</summary>
    [Fact]
    public void RemotePunchesDoNotFireNewWeapons()
    {
        Connect(isHost: true);
        var other = CreatePlayer(Vector3.zero, 1, 1);
        RunSeconds(1);
        // This message tells of an attack without a position or direction, unlike the one for
        // shots. The receiver already holds a pistol, and must not answer with a bullet.
        other.syncPlayer.SyncPlayerAttack();
        Assert.Empty(Object.FindObjectsOfType<Shot>());
    }

    /// <summary>A latecomer's client creates the others' fighters in a row, which may be far from their positions.</summary>
    [Fact]
    public void HeldWeaponsDoNotGetStuckBehindWalls()
    {
        Connect(isHost: false);
        // The wall is 20 high and stands between the start and the reported position. A straight
        // line from (15, 0) to (1, -42) in height and z crosses it at a height of about 2.3, so a
        // weapon that is dragged along behind the fighter would catch on it.
        CreateBox(new Vector3(0, 10, -38.2f), new Vector3(4, 20, 0.8f));
        var other = CreatePlayer(new Vector3(0, 15, 0), 1, 1);
        RunSeconds(0.5f);
        other.syncPlayer.SyncNewPlayerStstus(new PlayerStatus(new(new Vector3(0, 1, -42)), 0, 0, new(Vector3.forward), AttackState.None, default, default));
        RunSeconds(1);
        Assert.InRange(other.hipRig.position.z, -43, -41);
    }

    [Theory]
    [InlineData(0, 1, 1.6f)]
    [InlineData(180, 1.9f, 2.1f)]
    public void DashesEndAtWalls(float degrees, float least, float most)
    {
        // The near face of the wall is at z = -1.9. A dash towards it has to end after 1 to 1.6
        // units, while one in the free direction covers about 2.
        CreateBox(new Vector3(0, 2, -2.4f), new Vector3(4, 4, 1));
        var fighter = CreatePlayer(Vector3.zero);
        RunSeconds(1);
        Aim(fighter, degrees);
        RunSeconds(0.1f);
        var position = fighter.hipRig.position.z;
        // The dash.
        fighter.trailer.Trail(fighter, leavesAfterimage: true);
        // Measured without running a step, so the dash has to move the fighter within the call.
        Assert.InRange(Math.Abs(fighter.hipRig.position.z - position), least, most);
    }

    [Fact]
    public void ThrownWeaponsHurtWhomTheyHit()
    {
        var thrower = CreatePlayer(new Vector3(0, 0.1f, 0), 0, 1);
        var other = CreatePlayer(new Vector3(0, 0.1f, -5), 1);
        Aim(thrower, 0);
        RunSeconds(1);
        var position = thrower.hipRig.position;
        thrower.aggress.ThrowWeapon();
        RunSeconds(0.5f);
        Assert.Null(thrower.aggress.attachedArmed);
        // A hit by a thrown weapon takes 55 health. The thrower may be pushed by less than one
        // unit.
        Assert.Equal(45, other.health.hp);
        Assert.True((thrower.hipRig.position - position).magnitude < 1);
    }

    /// <summary>Updates may add effects that never end, or that have another duration.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void MuzzleFlashesEndAndRepeat(bool hasOwnDuration)
    {
        var (flash, muzzle) = (new GameObject("flash"), new GameObject("muzzle").transform);
        // With these components, the effect brings its own way of ending. In both cases it must be
        // visible after 0.9 seconds and gone after 1.1.
        if (hasOwnDuration)
        {
            flash.AddComponent<GameObjectRecycleableRoot>();
            flash.AddComponent<DestroyAfterTimeRecycleable2>();
        }
        for (var shot = 0; shot < 2; shot++)
        {
            ShotEffects.ShowMuzzleFlash(flash, muzzle);
            RunSeconds(0.9f);
            Assert.True(muzzle.GetChild(0).gameObject.activeSelf);
            RunSeconds(0.2f);
            Assert.False(muzzle.GetChild(0).gameObject.activeSelf);
        }
        // Two shots have left one child, so the second flash reused the first object instead of
        // adding another to the muzzle.
        Assert.Equal(1, muzzle.childCount);
    }

    /// <summary>A hit on a held weapon doesn't hurt the fighter. If the punch hit the fighter on the host, the host's message triggers the sparks.</summary>
    [Fact]
    public void PunchedWeaponsCauseNoSparksUntilHostReportsDamage()
    {
        Connect(isHost: false);
        var (attacker, target) = (CreatePlayer(Vector3.zero), CreatePlayer(new Vector3(0, 0, -1.7f), 1, 3));
        MultiPlayerMgr.ins!.AddSyncPlayer(attacker.syncPlayer);
        Aim(attacker, 0);
        // Turns the target towards the attacker, so that its weapon is held between the two.
        target.aimTargetTransform!.rotation = Aiming.FromAngle(180);
        RunSeconds(1);
        attacker.aggress.Attack();
        RunSeconds(0.2f);
        var sparks = target.GetComponentInChildren<TagPlayerGotDamPart>(true)!.GetComponent<ParticleSystem>()!;
        // The time of the last punch proves that one took place less than 0.2 seconds ago. Without
        // it, a punch that never happened would also give zero sparks.
        Assert.Equal((true, 0), (Time.time - attacker.lastPunchForceTS < 0.2f, sparks.particleCount));
        target.syncPlayer.SyncPlayerTakeDamage(1, 90, 10);
        Assert.True(sparks.particleCount > 0);
    }
}
