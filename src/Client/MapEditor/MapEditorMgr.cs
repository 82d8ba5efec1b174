namespace Client.MapEditor;

/// <summary>What the editor is doing now.</summary>
public sealed class MapEditorMgr
{
    private TouchBehaviour _touchBehaviour;
    private MapEditorStep _currentStep;

    internal MapEditorMgr()
    {
    }

    /// <summary>That of the map in the editor.</summary>
    public static MapEditorMgr ins => EditorWork.Current.State;

    /// <summary>Raised when a tool, a step or one of the switches has changed: the panels look again.</summary>
    public event Action? Changed;

    /// <summary>What is being placed.</summary>
    public MapEditorStep CurrentStep
    {
        get => _currentStep;
        set => Change(ref _currentStep, value);
    }

    /// <summary>The tool in hand.</summary>
    public TouchBehaviour touchBehaviour
    {
        get => _touchBehaviour;
        set => Change(ref _touchBehaviour, value);
    }

    /// <summary>The group of pieces that the palette shows, or showed before the weapons.</summary>
    public int Group { get; set; } = (int)MapEditorComponentType.Grid;

    /// <summary>Pieces snap to the grid.</summary>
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

    /// <summary>Goes over to placing something else: with the pen in hand, and nothing chosen.</summary>
    public void EnterStep(MapEditorStep step)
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
            Guard.CallAll(Changed);
        }
    }
}
