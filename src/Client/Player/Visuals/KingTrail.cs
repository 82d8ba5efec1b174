using Client.Multiplayer;

namespace Client.Player;

/// <summary>Leaves a trail of after-images behind fighters with a red or purple crown, if their player has switched it on.</summary>
internal sealed class KingTrail
{
    private const float ImageInterval = 0.1f;

    private float _sinceLastImage;

    public void Run(PlayerRootScript fighter)
    {
        if (fighter.info.king_type is not (KingType.Red1 or KingType.Purple3))
        {
            return;
        }
        _sinceLastImage += Time.deltaTime;
        if (_sinceLastImage < ImageInterval || fighter.info.isNotAlive || fighter.IsCelebrating || IMatch.Live is not { GameHasStartForMap: true })
        {
            return;
        }
        _sinceLastImage = 0;
        if (fighter.LeavesAfterimages)
        {
            fighter.trailer.LeaveRenderer(fighter.gameObject);
        }
    }
}
