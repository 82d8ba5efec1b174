/*
 * Builds the stage and gives derived tests the means to add fighters and to let time pass. The
 * constructor creates the stage before a derived constructor runs, so that one can already place
 * fighters. The game only advances when a test runs frames, which makes each test repeatable step
 * by step.
 */
using Client.Data;
using Client.Player;
using Type = Client.Player.PlayerRigidbodiesRoot.Type;

namespace Client.Tests.Player;

/// <summary>A stage with a floor at height 0, on which tests can put fighters.</summary>
public abstract class FighterTest : GameTest
{
    protected FighterTest() => CreateStage();

    /// <summary>Begins again on an empty stage.</summary>
    protected void Restart()
    {
        // Has to come first, since the stage must be built in the new engine.
        RestartEngine();
        CreateStage();
    }

    private static void CreateStage()
    {
        new GameObject("Runner").AddComponent<SystemRunner>();
        // The box is 10 high and its centre is at -5, so its top is at 0. It reaches from -200 to
        // 200 along z.
        CreateBox(new Vector3(0, -5, 0), new Vector3(20, 10, 400));
    }

    protected static BoxCollider CreateBox(Vector3 position, Vector3 size)
    {
        var box = new GameObject("box") { layer = 13, transform = { position = position } }.AddComponent<BoxCollider>();
        box.size = size;
        return box;
    }

    protected static PlayerRootScript CreateFighter(Vector3 position, Quaternion? rotation = null)
    {
        var character = Template.Load("Misc/Game/Character/Character.template").Instantiate();
        character.transform.SetPositionAndRotation(position, rotation ?? Quaternion.identity);
        var fighter = character.GetComponent<PlayerRootScript>()!;
        // Makes it the local player's fighter. It only responds to keys after SetHasControl.
        fighter.info.luuid = StaticData.luuid;
        return fighter;
    }

    protected void RunSteps(int count, Action? afterStep = null)
    {
        for (var i = 0; i < count; i++)
        {
            // Each frame lasts one physics step. What afterStep sets is therefore first seen by
            // the next step.
            Game.RunFrames(1, Time.fixedDeltaTime);
            afterStep?.Invoke();
        }
    }

    /// <summary>
    /// Incomplete steps are dropped: 0.25 seconds are 12 steps, not 12.5.
    /// </summary>
    protected void RunSeconds(float seconds, Action? afterStep = null) => RunSteps((int)(seconds / 0.02f), afterStep);

    protected static float GetHeadHeight(PlayerRootScript fighter) => fighter.GetRigidbody(Type.H)!.position.y;
}
