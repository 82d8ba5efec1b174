using System.Globalization;
using Client.MapObjects;
using Client.Maps;
using Client.Ui;
using EngineApi.UI;

namespace Client.MapEditor;

/// <summary>A cell of the palette.</summary>
public abstract class OneMapObjectBase : ScriptBehaviour
{
    /// <summary>The id of the piece type or weapon.</summary>
    public int id { get; private set; }

    private protected static UIPanelMapEditorDown? Palette => MapEditorUIMgr.ins?.GetPanel<UIPanelMapEditorDown>();

    /// <summary>Shows a piece type or weapon in this cell; false if there is no image of it.</summary>
    public bool InitData(int id)
    {
        this.id = id;
        if (Load() is not { } texture || transform.Find("Picture")?.GetComponent<Image>() is not { } image)
        {
            return false;
        }
        image.sprite = Sprite.Create(texture, new Rect(0, 0, texture.width, texture.height), new Vector2(0.5f, 0.5f));
        return true;
    }

    /// <summary>Marks the cell as selected, or no longer.</summary>
    public void SetBright(bool bright) => transform.Find("img_selected")?.gameObject.SetActive(bright);

    protected override void Awake() => GetComponent<Button>()!.onClick!.AddListener(Choose);

    /// <summary>Returns the image; null if there is none. Also fills in the tooltip, if the cell has one.</summary>
    private protected abstract Texture2D? Load();

    private protected abstract void Choose();
}

/// <summary>A cell with a piece to build with.</summary>
public sealed class OneMapObject : OneMapObjectBase
{
    private protected override Texture2D? Load()
    {
        if (GameConfig.instance.GetComponentConfig(id) is { } pieceType && GetComponent<ToolTip>() is { } tip)
        {
            (tip.text, tip.more) = (pieceType.name, pieceType.brief);
        }
        return MapLoader.ins?.LoadEdotorImageById(id);
    }

    private protected override void Choose() => Palette?.OnCellClick(this);
}

/// <summary>A cell with a weapon, and the weapon's number in the list of the chosen weapon point.</summary>
public sealed class OneMapObjectWeapon : OneMapObjectBase
{
    /// <summary>Shows the weapon's number in the list; below 1 it shows none.</summary>
    public void SetNumber(int num)
    {
        if (transform.Find("num") is { } badge)
        {
            badge.gameObject.SetActive(num >= 1);
            badge.GetComponentInChildren<Text>(true)!.text = num.ToString(CultureInfo.InvariantCulture);
        }
    }

    private protected override Texture2D? Load() => MapLoader.ins?.LoadEdotorImageWeaponV1(id.ToString(CultureInfo.InvariantCulture));

    private protected override void Choose() => Palette?.OnCellWeaponClick(this);
}
