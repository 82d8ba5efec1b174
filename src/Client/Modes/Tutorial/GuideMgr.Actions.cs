/*
 * Carries out the single actions that the tutorial's steps consist of. ProcessAction passes each
 * action to DoGuideAction, at once or after its delay, and a switch over the action type does the
 * work. Hints and effects are only events fired to the scripts, which draw them, while controls,
 * cameras, edges and characters are changed directly. Many actions come in pairs, where a later
 * one undoes what an earlier one has left behind, so a drama has to order them accordingly.
 */
using Client.Cameras;
using Client.Core;
using Client.Data;
using Client.Player;
using Client.Presentation;
using Client.Weapons;

namespace Client.Modes;

/// <content>The actions of the tutorial's steps. An action does nothing if its object is missing.</content>
public sealed partial class GuideMgr
{
    private const float CheckMarkHeight = 1.2f;
    /// <summary>
    /// Seconds until the check mark destroys itself, so no action is needed to hide it.
    /// </summary>
    private const float CheckMarkDuration = 1.5f;

    /// <summary>
    /// The meaning of targetId depends on the type: it can be the number of a drama, tip, spawn
    /// point, edge or character configuration, and many types ignore it. A type without a case does
    /// nothing.
    /// </summary>
    public void DoGuideAction(GuideAction act)
    {
        var id = act.targetId;
        switch (act.actionType)
        {
            case GuideActionType.TriggerDrama: StartCoroutine(LoadDramaTask(id)); break;
            case GuideActionType.ShowMoveGuide: PointTo("guide_ShowMoveGuide", JoyStick.ins); break;
            case GuideActionType.HideMoveGuide: FireEvent("guide_HideMoveGuide"); break;
            case GuideActionType.ShowGuideTip: GuideTip.ShowTip(id); break;
            case GuideActionType.HideGuideTip: GuideTip.HideTip(id); break;
            case GuideActionType.ShowJumpGuide: PointTo("guide_ShowJumpGuide", JumpBtn.ins); break;
            case GuideActionType.HideJumpGuide: FireEvent("guide_HideJumpGuide"); break;
            case GuideActionType.ShowJoyStick: SetVisible(JoyStick.ins, true); break;
            case GuideActionType.HideJoyStick:
                SetVisible(JoyStick.ins, false);
                // A finger may still be on the stick when it disappears, so the release is
                // reported by hand; otherwise the last input could go on. There is no pointer
                // event to pass, so the handler has to accept null.
                JoyStick.ins?.OnPointerUp(null);
                break;
            case GuideActionType.ShowFireJoyStick: SetVisible(FireJoyStick.ins, true); break;
            case GuideActionType.HideFireJoyStick:
                SetVisible(FireJoyStick.ins, false);
                FireJoyStick.ins?.OnPointerUp(null);
                break;
            case GuideActionType.ShowJumpBtn: SetVisible(JumpBtn.ins, true); break;
            case GuideActionType.HideJumpBtn:
                SetVisible(JumpBtn.ins, false);
                // Ends a jump press that was still held when the button disappeared.
                MobileInput.ins?.OnJumpUnPressed();
                break;
            case GuideActionType.ShowThrowJoyStick: SetVisible(ThrowJoyStick.ins, true); break;
            case GuideActionType.HideThrowJoyStick: SetVisible(ThrowJoyStick.ins, false); break;
            case GuideActionType.ShowBlockJoyStick: SetVisible(BlockJoystick.ins, true); break;
            case GuideActionType.HideBlockJoyStick: SetVisible(BlockJoystick.ins, false); break;
            // The component on the player is the only record of this state; StopGoRight ends it by
            // destroying the component.
            case GuideActionType.GoRight: PlayerRootScript.self?.FetchComponent<GoRight>(); break;
            case GuideActionType.StopGoRight: PlayerRootScript.self?.DestroyComponent<GoRight>(); break;
            case GuideActionType.ShowCompleteHook: ShowCompleteHook(); break;
            case GuideActionType.ShowFireGuide: PointTo("guide_ShowFireGuide", FireJoyStick.ins); break;
            case GuideActionType.HideFireGuide: FireEvent("guide_HideFireGuide"); break;
            case GuideActionType.ShowBlockGuide:
                PointTo("guide_ShowBlockGuide", BlockJoystick.ins);
                // The player may have raised the shield too early, and needs it again now.
                PlayerRootScript.self?.playerOpt.shieldCooldown.End();
                break;
            case GuideActionType.HideBlockGuide: FireEvent("guide_HideBlockGuide"); break;
            case GuideActionType.ShowThrowGuide:
                PointTo("guide_ShowThrowGuide", ThrowJoyStick.ins);
                LimitThrowAngles();
                break;
            case GuideActionType.HideThrowGuide:
                FireEvent("guide_HideThrowGuide");
                // Lifts the limits set by LimitThrowAngles, which would otherwise outlast the
                // hint.
                ThrowJoyStick.ins?.StopGuideForceMoveAngle();
                break;
            case GuideActionType.EnableSpawnPoint: GuideSpawnPoint.EnablePoint(id); break;
            case GuideActionType.DisableSpawnPoint: GuideSpawnPoint.DisablePoint(id); break;
            case GuideActionType.DisableFollowCamera: BattleCameras.ins?.SetFollowing(false); break;
            case GuideActionType.EnableFollowCamera: BattleCameras.ins?.SetFollowing(true); break;
            case GuideActionType.EnableEdge: SetEdge(id, true); break;
            case GuideActionType.ResetEdge: SetEdge(id, false); break;
            case GuideActionType.CreateNPC: npcMgr.CreateNpc(id); break;
            // Ignores the id and removes the characters of all configurations.
            case GuideActionType.RemoveNpc: npcMgr.RemoveNpc(); break;
            case GuideActionType.ShowFireGuide2: PointTo("guide_ShowFireGuide2", FireJoyStick.ins); break;
            case GuideActionType.HideFireGuide2: FireEvent("guide_HideFireGuide2"); break;
            case GuideActionType.ShowEffectKill: FireEvent("guide_ShowEffectKill"); break;
            case GuideActionType.ShowEffectSuccess: FireEvent("guide_ShowEffectSuccess"); break;
            case GuideActionType.ShowEffectComplete:
                FireEvent("guide_ShowEffectComplete");
                // Reports the time as the upper bound of a bracket: 90 seconds become 105, and
                // anything above 135 becomes 1000.
                ReportGuideComplete();
                break;
            // Moves the edge just outside the main camera's view, but doesn't give the follow
            // cameras its new z. SetEdge does that, so fit an edge before enabling it.
            case GuideActionType.FitEdgePos: GuideEdge.FitEdgePosToMainCamera(id); break;
            // A fixed joint without a connected body ties the knee to the world, which holds the
            // player in place until RemoveForceStay destroys it.
            case GuideActionType.ForceStay: Knee?.FetchComponent<FixedJoint>(); break;
            case GuideActionType.RemoveForceStay: Knee?.DestroyComponent<FixedJoint>(); break;
        }
    }

    private static TagPlayerLeftKnee? Knee => PlayerRootScript.self?.GetComponentInChildren<TagPlayerLeftKnee>(true);

    /// <summary>The scripts draw the hint, and need the control's position.</summary>
    private static void PointTo(string eventName, Component? control)
    {
        if (control is not null)
        {
            // The position is relative to the control's anchors, not to the screen. The cast
            // demands a control with a RectTransform.
            FireEvent(eventName, ((RectTransform)control.transform).anchoredPosition);
        }
    }

    private static void SetVisible(Component? control, bool isVisible) => control?.gameObject.SetActive(isVisible);

    private static void LimitThrowAngles()
    {
        if (ThrowJoyStick.ins is { } stick && ConfigLoader.ins?.GetConfig<ConfigGuideExtra>() is { } angles)
        {
            stick.SetGuideForceMoveAngle(angles._GuideThrowAngleMin, angles._GuideThrowAngleMax, angles._GuideThrowAngleTarget);
        }
    }

    /// <summary>Enables or disables an edge of the tutorial. The cameras show nothing beyond the enabled edges.</summary>
    private static void SetEdge(int id, bool isEnabled)
    {
        // Must come first, since it updates leftEdge and rightEdge, which the loop reads.
        GuideEdge.SetEdgeEnable(id, isEnabled);
        foreach (var camera in BattleCameras.ins?.FollowCameras ?? [])
        {
            camera.CheckEdge();
            // A side without an active edge is null here, so CheckEdge alone deals with it.
            if (GuideEdge.leftEdge is { } left)
            {
                camera.SetEdge(IFollowEdgeEnum.Left, left.transform.position.z);
            }
            if (GuideEdge.rightEdge is { } right)
            {
                camera.SetEdge(IFollowEdgeEnum.Right, right.transform.position.z);
            }
        }
    }

    /// <summary>Shows a check mark above the player's head.</summary>
    private static void ShowCompleteHook()
    {
        if (PlayerRootScript.self is not { } fighter)
        {
            return;
        }
        // Played before loading, so the sound is heard even if the effect is missing.
        AudioMgr.PlayUISound("ui_show_complete_hook_01.wav");
        if (MiscLoader.ins?.LoadAndInstantiate<GameObject>("Guide/Hook", "Guide/Hook/Effects_btn_Hook01_ani.template", null, true) is not { } checkMark)
        {
            return;
        }
        var follow = checkMark.FetchComponent<FollowHead>();
        follow.target = fighter.GetComponentInChildren<TagPlayerHead>()?.transform;
        follow.offsetY = CheckMarkHeight;
        checkMark.FetchComponent<DestroyAfterTime>().time = CheckMarkDuration;
    }
}
