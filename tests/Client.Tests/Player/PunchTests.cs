/*
 * Checks punches, kicks and shields, in a local game as well as on the host and on guests. Many
 * tests call Punch, which only operates the fire button: the blow develops in the simulated steps
 * that follow, and its results are read from hit points, positions, speeds or the messages in
 * connection.Sent. Other stands on the negative z side of Me, so being knocked back lowers its z.
 * In messages Me has the id 1 and Other the id 2, and remote players are imitated by handing
 * statuses or damage reports to a fighter's syncPlayer.
 */
using Client.MapObjects;
using Client.Match;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;
using Wire.Battle;

namespace Client.Tests.Player;

public sealed class PunchTests : TwoFightersTest
{
    [Fact]
    public void PunchesHurtOnceAndKnockBack()
    {
        var position = Other.hipRig.position.z;
        Punch();
        RunSeconds(0.6f);
        // The fist may touch its victim in several steps of the 0.6 seconds, but one punch costs
        // 10 hit points only once.
        Assert.Equal(90, Other.health.hp);
        Assert.Same(Me, Other.lastTakeDamager);
        Assert.True(position - Other.hipRig.position.z > 1.5f);
        Assert.Equal(100, Me.health.hp);
    }

    [Fact]
    public void AirborneFightersKick()
    {
        Me.Jump(isForced: false, asWallJump: false);
        RunSeconds(0.2f);
        var direction = Other.rigTorso.position - Me.rigTorso.position;
        // Positive horizontal aim points to the right, which is negative z, hence the sign.
        Me.playerOpt.aim = Aiming.FromDirection(-direction.z, direction.y);
        RunSteps(1);
        Punch();
        RunSteps(3);
        var shin = Me.GetRigidbody(PlayerRigidbodiesRoot.Type.KL)!;
        // The dot product with the unit vector is the part of the shin's speed that goes towards
        // the opponent. A leg that is merely carried along sideways wouldn't count.
        Assert.True(Vector3.Dot(shin.velocity, direction.normalized) > 8);
        RunSeconds(0.5f);
        Assert.Equal(90, Other.health.hp);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(30)]
    public void JumpKickersLandOnTheirFeet(float aim)
    {
        Other.gameObject.SetActive(false);
        Me.playerOpt.aim = Aiming.FromAngle(aim);
        var upright = 0f;
        // Records the posture at the moment of landing: 1 is upright and 0 is lying, so the limit
        // of 0.7 allows a tilt of about 45 degrees. If the fighter never lands, the initial 0
        // fails the test.
        Me.info.Landed += _ => upright = Me.hipRig.transform.up.y;
        Me.Jump(isForced: false, asWallJump: false);
        RunSeconds(0.1f);
        Punch();
        RunSeconds(0.9f);
        Assert.True(upright > 0.7f);
    }

    [Fact]
    public void KeyboardKicksHitOpponentsBelow()
    {
        // The test sets no aim, so the fighter has to find its target among the characters of the
        // match.
        new GameObject("Match").AddComponent<GameMgr>().characterAllList.AddRange([Me, Other]);
        Me.SetHasControl();
        Game.input.Press(KeyCode.Space);
        // The jump needs this time to lift the fighter off the ground, since only an airborne
        // fighter kicks.
        RunSeconds(0.2f);
        Game.input.Press(KeyCode.J);
        RunSeconds(0.6f);
        Assert.Equal(90, Other.health.hp);
    }

    /// <summary>Fighters below the floor may be nearer than those in front.</summary>
    [Fact]
    public void KeyboardAimIgnoresOpponentsBelowTheFloor()
    {
        // The top of this floor is at 2.55. Me drops onto it, Other stays underneath, and the
        // third fighter stands on it 4 away. A nearly level aim shows that the third one was
        // chosen.
        CreateBox(new Vector3(0, 2.4f, 0), new Vector3(2, 0.3f, 20));
        new GameObject("Match").AddComponent<GameMgr>().characterAllList.AddRange([Me, Other, CreateFighter(new Vector3(0, 2.6f, -4))]);
        Me.SetHasControl();
        Me.MoveHipTo(new Vector3(0, 3.5f, 0));
        RunSeconds(1);
        Assert.InRange(Me.aggress.aim.y, -0.3f, 0.3f);
    }

    [Fact]
    public void UpwardPunchesLungeAsFastAsOthers()
    {
        // No opponent is in reach.
        Other.gameObject.SetActive(false);
        // Only the horizontal speed is measured below. If the lunge were scaled by the flat part
        // of this aim, it would shrink to cos 55° = 0.57 of that of a level punch.
        Me.playerOpt.aim = Aiming.FromAngle(55);
        var speed = 0f;
        Punch();
        RunSteps(8, () => speed = Math.Max(speed, Math.Abs(Me.hipRig.velocity.z)));
        Assert.InRange(speed, 7, 10);
    }

    /// <summary>Fighters who drop into a level count as standing, however long they were held in the air, and however high.</summary>
    [Fact]
    public void FightersDroppingIntoALevelDoNotKick()
    {
        Me.SetFrozen(true);
        Me.MoveHipTo(Me.hipRig.position + new Vector3(0, 4, 0));
        RunSeconds(1);
        Me.SetFrozen(false);
        // Too short to fall 4 units, so the punch begins in the air, where a fighter who had
        // jumped would kick.
        RunSeconds(0.35f);
        var speed = 0f;
        Punch();
        RunSteps(8, () => speed = Math.Max(speed, Math.Abs(Me.hipRig.velocity.z)));
        // A kick would move the fighter more than twice as fast.
        Assert.InRange(speed, 3, 8);
    }

    [Fact]
    public void HoldingTheFireButtonRepeatsPunches()
    {
        // No opponent is in reach.
        Other.health.TakeDamage(null, 1000);
        var (punches, swings, wasSeen) = (0, 0, false);
        Me.playerOpt.fire.Press();
        RunSeconds(2, () =>
        {
            // Counts steps, so the sum equals the number of punches only as long as the status is
            // true for one step per punch.
            punches += Me.aggress.GetAggressStatus() ? 1 : 0;
            var isSeen = Me.GetComponentInChildren<PunchArc>() is not null;
            // Counts the moments at which an arc appears, not the steps in which it is visible.
            swings += isSeen && !wasSeen ? 1 : 0;
            wasSeen = isSeen;
        });
        Assert.InRange(punches, 4, 7);
        // The last punch may not be visible yet.
        Assert.InRange(swings, punches - 1, punches);
    }

    /// <summary>On a guest's screen a fist may miss a fighter whom it hits on the host, or hit them earlier.</summary>
    [Theory]
    [InlineData(5, 1)]
    [InlineData(0.5f, 0)]
    public void GuestsHearEachHitOnce(float distance, int addedSounds)
    {
        Connect(isHost: false);
        // The damage reports below name their attacker only by the id 1, so Me is registered here.
        new GameObject("Battle").AddComponent<MultiPlayerMgr>().AddSyncPlayer(Me.syncPlayer);
        new GameObject("Settings").AddComponent<Settings>().SetEffectVolume(1);
        Other.MoveHipTo(Me.hipRig.position + new Vector3(0, 0, -distance));
        Punch();
        Game.RunFrames(10, 0.015f);
        // Read after the punch has had 0.15 seconds. At a distance of 0.5 the local hit has
        // already made its sound, and the reports must add none. At 5 the fist misses here, and
        // the two reports together add one.
        var before = Me.audioSource!.voiceCount;
        Other.syncPlayer.SyncPlayerTakeDamage(1, 90, 10);
        Other.syncPlayer.SyncPlayerTakeDamage(1, 80, 10);
        Assert.Equal(before + addedSounds, Me.audioSource!.voiceCount);
        Assert.True(Other.GetComponentInChildren<TagPlayerGotDamPart>(true)!.GetComponent<ParticleSystem>()!.particleCount > 0);
    }

    /// <summary>A fist that touches its victim hits at once, and the host's message about the hit arrives before the punch.</summary>
    [Fact]
    public void GuestsShowHitsReportedBeforeThePunch()
    {
        Connect(isHost: false);
        new GameObject("Battle").AddComponent<MultiPlayerMgr>().AddSyncPlayer(Me.syncPlayer);
        // Out of reach on this client, so the particles can only come from the report.
        Other.MoveHipTo(Me.hipRig.position + new Vector3(0, 0, -5));
        Other.syncPlayer.SyncPlayerTakeDamage(1, 90, 10);
        Punch();
        Game.RunFrames(5, 0.015f);
        Assert.True(Other.GetComponentInChildren<TagPlayerGotDamPart>(true)!.GetComponent<ParticleSystem>()!.particleCount > 0);
    }

    [Fact]
    public void ShieldsBlockPunchesAndPushBack()
    {
        var position = Me.hipRig.position.z;
        Other.playerDefence.DoBlockStart();
        Punch();
        RunSeconds(0.5f);
        Assert.Equal((100, 70), (Other.health.hp, Other.playerDefence.hp));
        // A punch that has just begun has the value 0. A blocked one sets the time back below
        // that.
        Assert.True(Me.aggress.sinceAttack < 0);
        Assert.True(Me.hipRig.position.z - position > 0.3f);
    }

    /// <summary>On the puncher's own client the fist may have missed the shield, so the punches go on. Only some of them may damage the shield.</summary>
    [Theory]
    [InlineData(0.32f)]
    [InlineData(1.85f)]
    public void RemotePunchesRespectShieldHitCooldown(float interval)
    {
        Connect(isHost: true);
        Me.playerDefence.DoBlockStart();
        // An interval of 0.32 gives twelve punches and 1.85 gives three. Both must leave the
        // shield 10 of its 100 hit points, which is three hits of 30, so most of the quick punches
        // do no damage.
        for (var time = 0f; time < 3.8f; time += interval)
        {
            // Brings the puncher back into reach, because blocked punches push back.
            Other.MoveHipTo(Me.hipRig.position + Vector3.back);
            Other.syncPlayer.SyncNewPlayerStstus(
                new PlayerStatus(new(Other.syncPlayer.MeanPosition), 0, 0, new(Vector3.forward), AttackState.PunchStarted, default, default));
            // The copy starts each reported punch, even when the shield takes no damage from it.
            Assert.Equal(0, Other.aggress.sinceAttack);
            RunSeconds(interval);
        }
        Assert.Equal(10, Me.playerDefence.hp);
    }

    [Fact]
    public void RemoteSwingsHitSeveralShields()
    {
        const int Bat = 3;
        Client.Data.ResourcesMgr.EnsureLoaders();
        Connect(isHost: true);
        Other.aggress.AssignArmer(Bat);
        // Gives the bat time to be attached: the swing below relies on attachedArmed.
        RunSeconds(0.5f);
        PlayerRootScript[] victims = [Me, CreateFighter(new Vector3(0, 0.1f, 5))];
        Array.ForEach(victims, static victim => victim.playerDefence.DoBlockStart());
        Other.aggress.Attack();
        // Holds both victims at the bat in each step, so that a single swing touches both shields.
        // Each must lose 30.
        RunSeconds(0.2f, () => Array.ForEach(victims, victim => victim.MoveHipTo(Other.aggress.attachedArmed!.transform.position)));
        Assert.All(victims, static victim => Assert.Equal(70, victim.playerDefence.hp));
    }

    [Fact]
    public void TeammatesPushWithoutHurting()
    {
        // Equal ids make the two fighters teammates.
        Me.gameObject.AddComponent<TeamKeeper>().id = 1;
        Other.gameObject.AddComponent<TeamKeeper>().id = 1;
        var position = Other.hipRig.position.z;
        Punch();
        RunSeconds(0.6f);
        Assert.Equal(100, Other.health.hp);
        Assert.True(position - Other.hipRig.position.z > 1);
    }

    [Fact]
    public void ObjectsLoseHitPointsOncePerPunch()
    {
        Other.gameObject.SetActive(false);
        var obj = CreateBox(new Vector3(0, 1.5f, -1.1f), new Vector3(1, 3, 0.8f)).gameObject;
        var health = obj.AddComponent<CommonHealthHandler>();
        obj.AddComponent<DamageTaker>();
        Punch();
        RunSeconds(0.6f);
        Assert.Equal(health.max_hp - 10, health.hp);
    }

    /// <summary>
    /// A punch that began earlier counters mine if it is recent: 0.2 seconds old is enough, 0.3 is
    /// too old. One that began after mine still counters it if it has only just started: at 0.04
    /// seconds it does, at 0.06 it doesn't.
    /// </summary>
    [Theory]
    [InlineData(0.04f, 2, false)]
    [InlineData(0.04f, 0.2f, true)]
    [InlineData(0.04f, 0.3f, false)]
    [InlineData(0.1f, 0.04f, true)]
    [InlineData(0.1f, 0.06f, false)]
    public void PunchIsCounteredByEarlierOrJustBegunPunch(float sinceMine, float sinceHis, bool isCountered) =>
        Assert.Equal(isCountered, PlayerStampingHit.IsCountered(sinceMine, sinceHis));

    /// <summary>Without this the host would win most exchanges of blows.</summary>
    [Theory]
    [InlineData(0, 90, 100)]
    [InlineData(2, 100, 90)]
    public void RemotePunchesAreDatedBackByTheLag(int steps, int mine, int his)
    {
        Connect(isHost: true);
        Other.MoveHipTo(Other.hipRig.position + new Vector3(0, 0, -0.4f));
        RunSeconds(1);
        Punch();
        RunSteps(steps);
        // With 0 steps both punches seem to start together, but the remote one is dated back,
        // counts as the earlier one and wins. After 2 steps the local punch has enough of a lead.
        Other.syncPlayer.SyncNewPlayerStstus(
            new PlayerStatus(new(Other.hipRig.position), 0, 0, new(Vector3.forward), AttackState.PunchStarted, default, default));
        RunSeconds(0.6f);
        Assert.Equal((mine, his), (Me.health.hp, Other.health.hp));
    }

    [Fact]
    public void OnlyTheHostAppliesAndSendsHits()
    {
        var connection = Connect(isHost: false);
        Punch();
        RunSeconds(0.5f);
        Assert.Equal(100, Other.health.hp);
        Assert.Empty(connection.Sent.OfType<PlayerAddForce>());
        // The guest's share is to report its attack, from which the host works out the hit.
        Assert.Contains(connection.Sent, static sent => sent is LocalPlayerStatus { Status.Attack: AttackState.Punch or AttackState.PunchStarted });

        // Sent still holds the guest's messages, so the checks below look for single entries
        // instead of comparing the whole list.
        connection.IsHost = true;
        Punch();
        RunSeconds(0.5f);
        Assert.Contains(connection.Sent, static sent => sent is PlayerAddForce { Id: 2, BodyIndex: 8 });
        Assert.Contains(new PlayerTakeDamage(2, 1, 90, 10), connection.Sent);
    }

    /// <summary>The other fighter stands for the player's copy on another client: it receives the player's messages.</summary>
    [Theory]
    [InlineData(0b111)]
    [InlineData(0b100)]
    [InlineData(0b010)]
    public void RemotePunchesSurvivePacketLoss(int arriving)
    {
        var connection = Connect(isHost: false);
        Punch();
        RunSeconds(0.6f);
        var punches = connection.Sent.OfType<LocalPlayerStatus>().Select(static sent => sent.Status).Where(static status => status.Attack != AttackState.None)
            .ToArray();
        // Each punch is reported in three statuses, so that it survives the loss of two.
        Assert.Equal(3, punches.Length);
        var seen = 0;
        // Moves the time away from 0, which below means that a punch has just started.
        Other.aggress.sinceAttack = 1;
        for (var i = 0; i < punches.Length; i++)
        {
            // Bit i tells whether status i arrives: 0b100 delivers only the last one, 0b010 only
            // the middle one.
            if ((arriving >> i & 1) != 0)
            {
                Other.syncPlayer.SyncNewPlayerStstus(punches[i]);
                // Has to be read before the next step, which moves the time on. Later reports of
                // the same punch must not set it to 0 again.
                seen += Other.aggress.sinceAttack == 0 ? 1 : 0;
                RunSeconds(0.04f);
            }
        }
        Assert.Equal(1, seen);
    }

    /// <summary>The copy on this client may still be standing, or already be in the air.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void CopiesKickOnlyWhenTheirPlayersDo(bool isKick)
    {
        var connection = Connect(isHost: false);
        (isKick ? Me : Other).Jump(isForced: true, asWallJump: false);
        RunSeconds(0.2f);
        Punch();
        RunSteps(2);
        var status = connection.Sent.OfType<LocalPlayerStatus>().Select(static sent => sent.Status)
            .First(static status => status.Attack == AttackState.PunchStarted);
        Other.syncPlayer.SyncNewPlayerStstus(status);
        // When Me punches from the ground, the copy is in the air because it has jumped by itself,
        // and must punch all the same. The reported move decides, not the copy's own posture.
        Assert.Equal((0, isKick), (Other.aggress.sinceAttack, Other.aggress.IsKick));

        // Older clients don't send the flags for kick and punch, which are part of Move.
        RunSeconds(1);
        Other.syncPlayer.SyncNewPlayerStstus(status with { Move = 0 });
        Assert.Equal((0, false), (Other.aggress.sinceAttack, Other.aggress.IsKick));
    }

    /// <summary>
    /// No step runs between pressing and releasing, so the press must be remembered until the next
    /// one. Releasing at once keeps the button from repeating the punch.
    /// </summary>
    private void Punch()
    {
        Me.playerOpt.fire.Press();
        Me.playerOpt.fire.Release();
    }
}
