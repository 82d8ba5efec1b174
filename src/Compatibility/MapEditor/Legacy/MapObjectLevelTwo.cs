using Client.MapObjects;
using EngineApi.UI;

namespace Client.MapEditor;

/// <summary>Shows the preview of a piece on the image of its object.</summary>
public sealed class MapObjectLevelTwo : ScriptBehaviour
{
    public int id = 5;

    /// <summary>False if the piece has no preview.</summary>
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
