/*
 * Polls the keyboard in each frame and turns shortcuts into calls to the input manager, the undo
 * history, the save command and the view. Update stops at once while the event system has keyboard
 * focus, and a frame with Control down handles the Control shortcuts alone, so arrows, Delete,
 * tool letters and Escape do nothing then. Arrows, undo and redo share one KeyRepeat, which
 * follows a single key, so pressing another of them ends the repeat of the first.
 */
using Client.Core;
using EngineApi.EventSystems;

namespace Client.MapEditor;

/// <summary>The editor's keyboard shortcuts.</summary>
public sealed class EditorKeys : ScriptBehaviour
{
    private const float Nudge = 0.5f;
    private const float FineNudge = 0.1f;

    /// <summary>
    /// The map is seen along x, with z growing to the left and y upward, so the left arrow adds to
    /// z.
    /// </summary>
    private static readonly (KeyCode Key, Vector3 Direction)[] s_arrows =
    [
        (KeyCode.LeftArrow, new(0, 0, 1)), (KeyCode.RightArrow, new(0, 0, -1)), (KeyCode.UpArrow, new(0, 1, 0)), (KeyCode.DownArrow, new(0, -1, 0)),
    ];

    private static readonly (KeyCode Key, TouchBehaviour Tool)[] s_tools =
        [(KeyCode.P, TouchBehaviour.Added), (KeyCode.E, TouchBehaviour.Deleted), (KeyCode.H, TouchBehaviour.Select)];

    /// <summary>Repeats held keys after a delay, as in text fields.</summary>
    private readonly KeyRepeat _repeat = new();

    private static bool IsShift => Input.GetKey(KeyCode.LeftShift) || Input.GetKey(KeyCode.RightShift);

    private static bool IsControl => Input.GetKey(KeyCode.LeftControl) || Input.GetKey(KeyCode.RightControl);

    protected override void Update()
    {
        if (EventSystem.hasKeyboardFocus)
        {
            return;
        }
        if (IsControl)
        {
            HandleControlShortcuts();
            return;
        }
        if (Input.GetKeyDown(KeyCode.Delete) && EditorSelection.activeGameObject is { } chosen)
        {
            MapEditorInputMgr.ins.Delete(chosen);
        }
        foreach (var (key, direction) in s_arrows)
        {
            if (_repeat.IsDue(key))
            {
                MoveSelectionOrView(direction * (IsShift ? FineNudge : Nudge));
            }
        }
        if (Input.GetKeyDown(KeyCode.F5))
        {
            TestPlay.Start();
        }
        HandleToolKeys();
        // Escape closes the top panel, else clears the selection, and opens the menu only if there is neither.
        if (Input.GetKeyDown(KeyCode.Escape) && CancelCurrent())
        {
            Input.ConsumeBackKey();
        }
    }

    private static bool CancelCurrent()
    {
        if (MapEditorUIMgr.ins?.CloseTopPanel() == true)
        {
            return true;
        }
        // Must be read before the selection is cleared, or Escape would seem to have had nothing
        // to cancel.
        var hadSelection = EditorSelection.activeGameObject is not null;
        MapEditorInputMgr.ins.ClearSelectObject();
        return hadSelection;
    }

    private static void HandleToolKeys()
    {
        foreach (var (key, tool) in s_tools)
        {
            if (Input.GetKeyDown(KeyLabels.FindKeyWithLetter(key)))
            {
                MapEditorInputMgr.ins.ChooseTool(tool);
            }
        }
        if (Input.GetKeyDown(KeyLabels.FindKeyWithLetter(KeyCode.G)))
        {
            MapEditorMgr.ins.EnableAutoGrid = !MapEditorMgr.ins.EnableAutoGrid;
        }
    }

    private void HandleControlShortcuts()
    {
        // && binds tighter than ||, so this is Control+Y with or without Shift, or
        // Control+Shift+Z. Both repeat while held, stepping through the history.
        if (_repeat.IsDue(KeyLabels.FindKeyWithLetter(KeyCode.Y)) || IsShift && _repeat.IsDue(KeyLabels.FindKeyWithLetter(KeyCode.Z)))
        {
            EditorUndo.Redo();
        }
        else if (!IsShift && _repeat.IsDue(KeyLabels.FindKeyWithLetter(KeyCode.Z)))
        {
            EditorUndo.Undo();
        }
        if (Input.GetKeyDown(KeyLabels.FindKeyWithLetter(KeyCode.S)))
        {
            // Ends the stroke in progress.
            MapEditorInputMgr.ins.Release();
            if (EditorCommands.Save())
            {
                UIPopMsg.Show("Saved");
            }
        }
        if (Input.GetKeyDown(KeyLabels.FindKeyWithLetter(KeyCode.D)) && EditorSelection.activeGameObject is { } chosen)
        {
            MapEditorInputMgr.ins.Copy(chosen);
        }
    }

    /// <summary>Moves the selected piece, or the view if there is none.</summary>
    private static void MoveSelectionOrView(Vector3 direction)
    {
        if (EditorSelection.activeTransform is { } piece)
        {
            // Ends a stroke in progress first, so that it doesn't mix with this move. BeginMove
            // has to come before the position changes and the callback it returns after, since the
            // undo history needs the state on both sides of the move.
            MapEditorInputMgr.ins.Release();
            var recordMove = EditorRuntime.BeginMove(piece);
            MapObjectRoot.ins?.ModifyPiece(piece.gameObject, () => piece.position += direction);
            recordMove();
        }
        else if (EditorView.ins is { } view)
        {
            // Scales with the zoom, so a step covers the same share of the screen: at size 10, an
            // arrow moves the view by 0.5 * 10 / 5 = 1 unit, or 0.2 with Shift.
            view.Move(direction * view.Size / 5);
        }
    }
}
