namespace Client.MapEditor;

/// <summary>What is chosen in the editor: the tool, the kind of object that it places (the step), and some switches.</summary>
public sealed class MapEditorMgr
{
    private TouchBehaviour _touchBehaviour;
    private MapEditorStep _currentStep;

    internal MapEditorMgr()
    {
    }

    /// <summary>The state for the map in the editor.</summary>
    public static MapEditorMgr ins => EditorSession.Current.ToolState;

    /// <summary>Raised when the tool, the step or one of the switches has changed, so that panels refresh.</summary>
    public event Action? Changed;

    /// <summary>The kind of object that is being placed.</summary>
    public MapEditorStep CurrentStep
    {
        get => _currentStep;
        set => Change(ref _currentStep, value);
    }

    /// <summary>The current tool.</summary>
    public TouchBehaviour touchBehaviour
    {
        get => _touchBehaviour;
        set => Change(ref _touchBehaviour, value);
    }

    /// <summary>The palette's group of pieces. While the palette shows weapons, the group to which it returns.</summary>
    public int Group { get; set; } = (int)MapEditorComponentType.Grid;

    /// <summary>Whether pieces snap to the grid. Cells of ground always do.</summary>
    public bool EnableAutoGrid
    {
        get;
        set => Change(ref field, value);
    } = true;

    public bool IsShowBottomToolbar
    {
        get;
        set => Change(ref field, value);
    } = true;

    /// <summary>Switches to placing something else, with the pen as the tool and nothing selected.</summary>
    public void StartPlacing(MapEditorStep step)
    {
        MapObjectRoot.ins?.SetSpawnPointVisible(step == MapEditorStep.SpawnPoint);
        MapObjectRoot.ins?.SetWeaponSpawnPointVisible(step == MapEditorStep.WeaponSpawn);
        MapEditorInputMgr.ins.ClearSelect();
        touchBehaviour = TouchBehaviour.Added;
        CurrentStep = step;
    }

    private void Change<T>(ref T value, T wanted)
    {
        if (!EqualityComparer<T>.Default.Equals(value, wanted))
        {
            value = wanted;
            SafeInvoker.CallAll(Changed);
        }
    }
}
