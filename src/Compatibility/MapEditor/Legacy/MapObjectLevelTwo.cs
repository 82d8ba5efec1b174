using Client.MapObjects;
using EngineApi.UI;

namespace Client.MapEditor;

/// <summary>Shows a piece's preview on the <see cref="Image"/> of the same object.</summary>
public sealed class MapObjectLevelTwo : ScriptBehaviour
{
    public int id = 5;

    /// <summary>Returns false if the piece has no preview, or the object no image.</summary>
    public bool InitData(int id)
    {
        this.id = id;
        if (MapLoader.ins?.LoadEdotorImageById(id) is not { } texture || GetComponent<Image>() is not { } image)
        {
            return false;
        }
        image.sprite = Sprite.Create(texture, new Rect(0, 0, texture.width, texture.height), new Vector2(0.5f, 0.5f));
        return true;
    }
}
