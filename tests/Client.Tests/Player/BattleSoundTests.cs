/*
 * Checks how loud battle sounds are and from which side they come, by listening to the mixed
 * output. Each test sets the effect volume, gives Me control and installs a receiver on the mixer,
 * which stores sample values in captured locals; running the game fills these before they are
 * compared. Samples arrive interleaved, left before right. A sound at a smaller z than Me is
 * louder on the right, so left divided by right is then below 1.
 */
using Base;
using Client.MapObjects;
using Client.Match;
using Client.Multiplayer;
using Client.Player;
using Client.Presentation;

namespace Client.Tests.Player;

public sealed class BattleSoundTests : TwoFightersTest
{
    /// <summary>The sounds of fighters and explosions come from where these are now, far from where the fighters entered the level.</summary>
    [Fact]
    public void SoundsComeFromTheirCurrentPosition()
    {
        new GameObject("Settings").AddComponent<Settings>().SetEffectVolume(1);
        Me.SetHasControl();
        Me.MoveHipTo(new Vector3(0, 2, 100));
        // Other is 15 units to the right of Me, while both are far from the middle of the stage.
        Other.MoveHipTo(new Vector3(0, 2, 85));
        RunSeconds(2);
        var steady = CreateConstantSignal(0.1f);
        var (left, right) = (0f, 0f);
        // The last pair of a buffer is enough here, since the signal is constant.
        Game.engine.Get<AudioModule>().mixer.sampleReceiver = heard => (left, right) = (heard[^2], heard[^1]);

        BattleSound.PlayOn(Other, steady);
        RunSteps(4);
        Assert.InRange(left / right, 0.1f, 0.5f);
        // The signal lasts one second, so after 1.2 seconds it no longer mixes with the next
        // sound.
        RunSeconds(1.2f);
        BattleSound.PlayAt(new Vector3(0, 2, 85), steady);
        RunSteps(4);
        Assert.InRange(left / right, 0.1f, 0.5f);
        RunSeconds(1.2f);
        BattleSound.PlayOn(Me, steady);
        RunSteps(4);
        // The sound of the controlled fighter reaches both sides evenly and at the signal's own
        // loudness of 0.1.
        Assert.Equal((0.1f, 0.1f), (MathF.Round(left, 2), MathF.Round(right, 2)));
    }

    /// <summary>An effect is only moved to its position after it was created.</summary>
    [Fact]
    public void EffectSoundsFollowTheirPosition()
    {
        new GameObject("Settings").AddComponent<Settings>().SetEffectVolume(1);
        Me.SetHasControl();
        var (left, right) = (0f, 0f);
        Game.engine.Get<AudioModule>().mixer.sampleReceiver = heard =>
        {
            // Sums up whole buffers, because this sound isn't constant and a single pair could be
            // near zero by chance.
            for (var i = 0; i < heard.Length; i += 2)
            {
                (left, right) = (left + Math.Abs(heard[i]), right + Math.Abs(heard[i + 1]));
            }
        };
        GameObjectPool.Alloc(Template.Load("Weapons/7/squeak.template").prototype)!.transform.position = new Vector3(0, 2, -15);
        RunSteps(10);
        Assert.InRange(left / right, 0.1f, 0.5f);
    }

    /// <summary>
    /// Other clients derive the sound from the positions that the host sends, which never move quite evenly. At the edge of a level a crate makes no sound,
    /// since nobody sees what it hits.
    /// </summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, false)]
    [InlineData(true, true)]
    [InlineData(false, true)]
    public void CratesKnockWhenTheyLand(bool isHost, bool isAtEdge)
    {
        // The crate comes to rest at a height of about 0.6, which is close to a lower edge at -2
        // but far from one at -20.
        var low = isAtEdge ? -2 : -20;
        new GameObject("Match").AddComponent<GameMgr>().edgebox_gaming = new()
        {
            edgebox_left = At(0, 40), edgebox_right = At(0, -40), edgebox_up = At(40, 0), edgebox_down = At(low, 0),
        };
        new GameObject("Settings").AddComponent<Settings>().SetEffectVolume(1);
        Me.SetHasControl();
        RunSeconds(1);
        var loudest = 0f;
        Game.engine.Get<AudioModule>().mixer.sampleReceiver = heard => loudest = Math.Max(loudest, Math.Abs(heard[^1]));
        var crate = Template.Load("Map/Templates/MapObject/common/crate.template").Instantiate();
        var start = Time.time;
        crate.transform.position = new Vector3(0, 10, 4);
        // The host's crate falls by physics. On other clients it is kinematic and Hear moves it
        // instead.
        crate.GetComponent<Rigidbody>()!.isKinematic = !isHost;

        // Runs the game for some tenths of a second and returns the loudest sample from that time
        // only, because it resets the maximum first.
        float Hear(int tenths)
        {
            loudest = 0;
            for (var i = 0; i < tenths; i++)
            {
                RunSeconds(0.1f);
                if (!isHost)
                {
                    // Odd rounds are 0.02 seconds ahead, which makes the movement uneven. The
                    // height is 10 - 10t², but at least 0.6: after 0.7 seconds it is 5.1, and the
                    // crate lands after about 0.97.
                    var time = Time.time - start + i % 2 * 0.02;
                    crate.transform.position = new Vector3(0, (float)Math.Max(0.6, 10 - 10 * time * time), 4);
                    crate.GetComponent<ImpactSound>()!.OnHostPosition(crate.transform.position);
                }
            }
            return loudest;
        }

        static GameObject At(float y, float z) => new("Edge") { transform = { position = new Vector3(0, y, z) } };

        // The first 0.7 seconds are still free fall and must be silent. The landing belongs to the
        // 0.9 seconds after them.
        Assert.Equal(0, Hear(7));
        Assert.Equal(isAtEdge, Hear(9) < 0.05f);
    }

    /// <summary>A ball may bounce on a trampoline for minutes.</summary>
    [Fact]
    public void RepeatedKnocksGetQuieter()
    {
        new GameObject("Settings").AddComponent<Settings>().SetEffectVolume(1);
        Me.SetHasControl();
        RunSeconds(1);
        var loudest = 0f;
        Game.engine.Get<AudioModule>().mixer.sampleReceiver = heard =>
        {
            foreach (var sample in heard)
            {
                loudest = Math.Max(loudest, Math.Abs(sample));
            }
        };
        var ball = Template.Load("Map/Templates/MapObject/common/ball.template").Instantiate();
        ball.transform.position = new Vector3(0, 20, 0);
        var body = ball.GetComponent<Rigidbody>()!;
        body.useGravity = false;

        float Strike()
        {
            loudest = 0;
            // Switches the speed between 0 and 10. This sudden change counts as a knock although
            // the ball touches nothing.
            body.velocity = new Vector3(0, body.velocity.y > 5 ? 0 : 10, 0);
            RunSeconds(0.3f);
            return loudest;
        }

        var first = Strike();
        // With the strikes before and after it, this loop makes ten. The tenth sets the speed to
        // 0, so the ball rests during the long pause and the next strike equals the first.
        for (var i = 0; i < 8; i++)
        {
            Strike();
        }
        Assert.InRange(Strike() / first, 0.01f, 0.3f);
        RunSeconds(10);
        Assert.InRange(Strike() / first, 0.7f, 1.4f);
    }

    /// <summary>A client that joins a level late, or reloads it, would hear all its boards crack at once.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void LatecomersHearNoOldCracks(bool comesLate)
    {
        new GameObject("Settings").AddComponent<Settings>().SetEffectVolume(1);
        Me.SetHasControl();
        RunSeconds(1);
        var loudest = 0f;
        Game.engine.Get<AudioModule>().mixer.sampleReceiver = heard => loudest = Math.Max(loudest, Math.Abs(heard[^1]));
        var lateJoin = new GameObject("Room").AddComponent<MultiPlayerMgr>().LateJoin;
        var board = Template.Load("Map/Templates/MapObject/common/crumble.template").Instantiate().GetComponent<L1_5_Blocks>()!;
        // The level has to be marked before the command is handed over, and it starts only
        // afterwards.
        if (comesLate)
        {
            lateJoin.MarkLevelMissing();
        }
        lateJoin.RunWhenLoaded(_ => board.SyncMapCustomCmd(1));
        lateJoin.OnLevelStarted();
        RunSeconds(0.5f);
        Assert.Equal(comesLate, loudest == 0);
    }

    /// <summary>A constant signal of one second.</summary>
    private static AudioClip CreateConstantSignal(float loudness)
    {
        // As many samples as the rate make one second.
        const int Rate = 44100;
        var data = new float[Rate];
        Array.Fill(data, loudness);
        return AudioClip.Create("steady", data, 1, Rate);
    }
}
