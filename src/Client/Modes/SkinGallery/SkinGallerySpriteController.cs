using Client.Data;
using Client.Ui;

namespace Client.Modes;

/// <summary>A statue made of layers, which are its children: sprites and other shapes.</summary>
public sealed class SkinGallerySpriteController : ScriptBehaviour
{
    /// <summary>The skin that the statue shows.</summary>
    public int CurrentStatueID;

    private (GameObject Layer, SpriteRenderer? Renderer)[] _layers = [];

    /// <summary>Layers count from 1 here. For <paramref name="visible"/>, 1 shows the layer and 0 hides it.</summary>
    public void SetSpriteVisible(int index, int visible)
    {
        if (index >= 1 && index <= _layers.Length && visible is (0 or 1))
        {
            _layers[index - 1].Layer.SetActive(visible == 1);
        }
    }

    /// <summary>Layers count from 1 here.</summary>
    public void SetSceneSprite(int index, string path, string name)
    {
        if (GetRenderer(index - 1) is { } renderer && UIResourcesLoader.ins?.LoadSprite(path, path + "/" + name, ".png") is { } sprite)
        {
            renderer.sprite = sprite;
        }
    }

    /// <summary>Layers count from 0 here.</summary>
    public void AddSpriteEffect(int index, string path, string name, float x, float y, float z)
    {
        if (GetRenderer(index) is { } renderer && EffectsLoader.ins?.LoadEffect(path, name, true, renderer.transform, world_position_stay: true) is { } effect)
        {
            effect.transform.localPosition = new Vector3(x, y, z);
        }
    }

    /// <summary>Layers count from 0 here.</summary>
    public void DeleteSpriteAllEffect(int index)
    {
        foreach (var effect in GetRenderer(index)?.transform.Cast<Transform>().ToArray() ?? [])
        {
            Destroy(effect.gameObject);
        }
    }

    protected override void Awake() => _layers = [.. transform.Cast<Transform>().Select(static layer => (layer.gameObject, layer.GetComponent<SpriteRenderer>()))];

    private SpriteRenderer? GetRenderer(int index) => index >= 0 && index < _layers.Length ? _layers[index].Renderer : null;
}
