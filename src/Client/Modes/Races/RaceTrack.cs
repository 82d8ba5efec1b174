using Client.MapObjects;
using Client.Match;
using Client.Player;
using EngineApi.UI;

namespace Client.Modes;

/// <summary>A bar on the screen that stands for the whole track, with a mark for each runner: a star for the local player, dots for the others.</summary>
public sealed class RaceTrack : ScriptBehaviour
{
    /// <summary>How fast a mark approaches its runner's position, as a rate per second.</summary>
    private const float FollowSpeed = 8;
    private const float StarSize = 36;

    /// <summary>The marks, in the order of the runners' seats.</summary>
    public Image[] runners = [];

    protected override void Update()
    {
        if (GameMgr.ins is not { } match || match.topSceneLevelInfo?.FindStartPoint(1) is not { } start || SyncMapObjectParkourFinalPoint.ins is not { } finish)
        {
            return;
        }
        // Some races lead straight up. In all others height doesn't count, since everybody drops in from above.
        var (track, width) = (finish.transform.position - start, ((RectTransform)transform).rect.width);
        track = track.y > Math.Abs(track.z) ? new Vector3(0, track.y, 0) : new Vector3(0, 0, track.z);
        for (var i = 0; i < runners.Length; i++)
        {
            var mark = runners[i];
            var fighter = match.Players.GetBySeat(i + 1);
            if (fighter != null)
            {
                var share = Math.Clamp(Vector3.Dot(fighter.hipRig.position - start, track) / Math.Max(1, track.sqrMagnitude), 0, 1);
                var position = new Vector2(Mathf.Lerp(mark.rectTransform.anchoredPosition.x, share * width, FollowSpeed * Time.deltaTime), 0);
                (mark.rectTransform.anchoredPosition, mark.color) = (position, fighter.info.myColor);
                if (PlayerRootScript.IsSelf(fighter) && mark.rectTransform.sizeDelta.x != StarSize)
                {
                    (mark.shape, mark.rectTransform.sizeDelta) = ("star", new Vector2(StarSize, StarSize));
                    mark.transform.SetAsLastSibling();
                }
            }
            mark.enabled = fighter != null;
        }
    }
}
