namespace Client.Ui;

/// <summary>Creates the cells of a <see cref="LoopScrollRect"/> and reuses returned ones.</summary>
public abstract class LoopScrollCells
{
    public abstract GameObject? GetObject();

    public abstract void ReturnObject(Transform cell);
}

/// <summary>Copies of an object in the scene.</summary>
internal sealed class TemplateCells : LoopScrollCells
{
    private readonly Stack<GameObject> _idle = [];
    private readonly GameObject _template;

    public TemplateCells(GameObject template)
    {
        _template = template;
        template.SetActive(false);
    }

    public override GameObject GetObject()
    {
        if (_idle.TryPop(out var cell))
        {
            return cell;
        }
        cell = Object.Instantiate(_template, _template.transform.parent, false);
        // The cell's script table is found by the cell's name.
        cell.name = _template.name;
        return cell;
    }

    public override void ReturnObject(Transform cell)
    {
        cell.gameObject.SetActive(false);
        _idle.Push(cell.gameObject);
    }
}
