/*
 * Lets scripts reach figures by id and pin a UI label to a figure's bone.
 * BeginUpdtatePlayerHeadPos looks up the canvas and the bone once and keeps them in a table under
 * the figure. UpdtatePlayerHeadPos reads that entry and moves the label once per call, so it must
 * be called again whenever the figure or the view moves. An id without a figure has no effect.
 */
using System.Runtime.CompilerServices;

namespace Client.Player;

/// <summary>Functions of <see cref="WPlayerMgr"/> that only other people's scripts call.</summary>
public static class WPlayerMgrExtras
{
    private const string MainBone = "Bip01";

    /// <summary>
    /// The keys are weak: an entry doesn't keep its figure in memory.
    /// </summary>
    private static readonly ConditionalWeakTable<PlayerBase, FollowingLabel> s_labels = [];

    public static void UpdatePlayerTouch(long id, GameObject? touch) => WPlayerMgr.GetPlayerBase(id)?.SetTouchPad(touch);

    public static void SetPlayerParent(long id, GameObject? parent)
    {
        if (parent != null)
        {
            WPlayerMgr.GetPlayerBase(id)?.transform.SetParent(parent.transform, false);
        }
    }

    /// <summary>Puts a label, such as a name, on a figure's hip, not its head; <see cref="UpdtatePlayerHeadPos"/> makes the label follow.</summary>
    public static void BeginUpdtatePlayerHeadPos(long id, GameObject? ctrl)
    {
        if (ctrl != null && ctrl.transform is RectTransform label && ctrl.transform.root.GetComponent<Canvas>() is { } canvas
            && WPlayerMgr.GetPlayerBase(id) is { } figure && figure.transform.childCount > 0 && figure.transform.GetChild(0).Find(MainBone) is { } bone)
        {
            // A second label for the same figure replaces the first, which then stays where it
            // was.
            s_labels.AddOrUpdate(figure, new FollowingLabel(label, (RectTransform)canvas.transform, canvas.worldCamera, bone));
            UpdtatePlayerHeadPos(id);
        }
    }

    public static void UpdtatePlayerHeadPos(long id)
    {
        if (WPlayerMgr.GetPlayerBase(id) is { } figure && s_labels.TryGetValue(figure, out var entry)
            && entry.Bone != null && entry.Label != null && entry.Canvas != null && Camera.main is { } view
            && RectTransformUtility.ScreenPointToLocalPointInRectangle(
                entry.Canvas, view.WorldToScreenPoint(entry.Bone.position), entry.Camera, out var position))
        {
            entry.Label.anchoredPosition = position;
        }
    }

    /// <summary>
    /// Camera may be null, as for an overlay canvas, whose screen points are converted without one.
    /// </summary>
    private sealed record FollowingLabel(RectTransform Label, RectTransform Canvas, Camera? Camera, Transform Bone);
}
