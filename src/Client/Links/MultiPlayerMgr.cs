using Client.Core;
using Client.MapObjects;
using Client.Match;
using Wire.Battle;

namespace Client.Links;

/// <summary>
/// Keeps the things of a battle alike on all machines. One in each battle scene. Whatever arrives goes to the feature that has asked for it.
/// </summary>
public sealed partial class MultiPlayerMgr : SceneSingleton<MultiPlayerMgr>
{
    private readonly PoseBatch _poses;

    public MultiPlayerMgr()
    {
        Members = new RoomMembers(this);
        Past = new LevelPast(this);
        _poses = new PoseBatch(this);
    }

    /// <summary>Who does what with a message; each feature adds its own at the start of the program.</summary>
    public static MessageRouter<MultiPlayerMgr> Messages { get; } = new();

    public RoomMembers Members { get; }

    public LevelPast Past { get; }

    protected override void Update()
    {
        _poses.Run();
        while (IBattleLink.Live.PickOneMsg() is { } message)
        {
            Handle(message);
        }
    }

    protected override void OnApplicationPause(bool paused)
    {
        if (!paused && IBattleLink.Live.IsNetwork)
        {
            // Much may have happened meanwhile.
            IBattleLink.Live.Ask(new BackAgain());
        }
    }

    /// <summary>Whatever it says, the game goes on.</summary>
    internal void Handle(MsgStream message)
    {
        try
        {
            if (Messages.Route(this, message) != RouteResult.Handled)
            {
                Debug.LogWarning($"A message was good for nothing: {message.Type} {(message.IsCustomCmd ? message.CustomType : null)}");
            }
        }
        catch (Exception e)
        {
            // One bad message must not keep the others waiting.
            Debug.LogException(e);
        }
        MsgStreamPool.DeAlloc(message);
    }
}
