using System.Globalization;
using Client.Data;
using Client.Player;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>Renders images of skin items on a figure in the player's color, one in each frame, and keeps them while the screen is open.</summary>
public sealed class SkinPictures : ScriptBehaviour
{
    private const int ImageSize = 256;

    /// <summary>The color of the images that come with the game.</summary>
    private const int DefaultColor = 1;

    /// <summary>The height at which figures stand, out of view of all other cameras.</summary>
    private const int HiddenHeight = 8000;
    private const int Layer = 9;

    /// <summary>The distance between figures that settle at the same time.</summary>
    private const int FigureSpacing = 10;

    /// <summary>Frames until a new figure stands in its pose.</summary>
    private const int SettlingFrames = 2;

    /// <summary>Outline widths are relative to the image's height, and these images are small.</summary>
    private const float OutlineScale = 4;

    private readonly Dictionary<(int Skin, int Color), RenderTexture> _images = [];
    private readonly List<ImageRequest> _requests = [];
    private Camera? _camera;

    private sealed record ImageRequest(RawImage Image, SkinItem Item, int ColorId)
    {
        public D3Player? Figure { get; set; }

        public int CreationFrame { get; set; }
    }

    /// <summary>The image keeps its old texture until the new one is rendered. Without an old one it is hidden.</summary>
    public void Show(RawImage image, SkinItem item, int color)
    {
        RemoveRequests(request => request.Image == image);
        if (color == DefaultColor)
        {
            image.texture = UIResourcesLoader.ins?.LoadTexture("Skins", "Skins/" + item.name, ".png");
        }
        else if (_images.TryGetValue((item.id, color), out var texture))
        {
            image.texture = texture;
        }
        else
        {
            _requests.Add(new ImageRequest(image, item, color));
        }
        image.enabled = image.texture != null;
    }

    /// <summary>Creates a figure that wears the item, turned so that the item is easy to see.</summary>
    public static D3Player CreateFigure(SkinItem item, int color, int layer = 0)
    {
        var figure = new GameObject(item.name) { transform = { rotation = Quaternion.Euler(0, item.IsOnBack ? 150 : -62, 0) } }.AddComponent<D3Player>();
        figure.Layer = layer;
        foreach (var bodyPart in item.places)
        {
            figure.LoadSkinPart(bodyPart.ToString(), item.name, false);
        }
        figure.LoadSkinPart(D3Player.Headgear, Wardrobe.FindHeadgear([item.id]).ToString(CultureInfo.InvariantCulture), false);
        figure.CreatePhysics(color);
        foreach (var part in figure.GetComponentsInChildren<LitRenderer>())
        {
            part.outlineWidth *= OutlineScale;
        }
        return figure;
    }

    /// <summary>Shows the whole figure for suits, and a smaller section for everything else. Items without places are worn on the head.</summary>
    public static void PlaceCamera(Camera camera, SkinItem item, Vector3 figurePosition)
    {
        (camera.orthographicSize, var height) = item switch
        {
            { places: [] } => (0.64f, 1.75f),
            { kind: SkinItemKind.Head } => (0.56f, 1.65f),
            { places: [SkinPartType.Neck] } => (0.56f, 1.6f),
            { places: [SkinPartType.Torso] } => (0.7f, 1.1f),
            { places: [SkinPartType.Hip] } => (0.76f, 1.04f),
            { places: [SkinPartType.Hand] } => (0.76f, 1.04f),
            { places: [SkinPartType.Knee] } => (0.93f, 0.87f),
            _ => (1.03f, 0.99f),
        };
        camera.transform.position = figurePosition + new Vector3(-100, height, item.IsOnBack ? 0.14f : 0);
    }

    protected override void Update()
    {
        if (_requests.Count == 0)
        {
            return;
        }
        RemoveRequests(static request => request.Image == null);
        if (_requests.Find(static request => request.Figure == null) is { } next)
        {
            (next.Figure, next.CreationFrame) = (CreateFigure(next.Item, next.ColorId, Layer), Time.frameCount);
            next.Figure.transform.position = new Vector3(0, HiddenHeight, next.CreationFrame % 8 * FigureSpacing);
        }
        if (_requests is [var first, ..] && Time.frameCount - first.CreationFrame >= SettlingFrames)
        {
            first.Image.texture = _images[(first.Item.id, first.ColorId)] = Render(first.Item, first.Figure!.transform.position);
            first.Image.enabled = true;
            RemoveRequests(request => request == first);
        }
    }

    protected override void OnDestroy()
    {
        RemoveRequests(static _ => true);
        foreach (var texture in _images.Values)
        {
            Destroy(texture);
        }
        if (_camera != null)
        {
            Destroy(_camera.gameObject);
        }
    }

    private void RemoveRequests(Predicate<ImageRequest> which)
    {
        foreach (var request in _requests.FindAll(which))
        {
            _requests.Remove(request);
            if (request.Figure != null)
            {
                Destroy(request.Figure.gameObject);
            }
        }
    }

    private RenderTexture Render(SkinItem item, Vector3 position)
    {
        if (_camera == null)
        {
            _camera = new GameObject("SkinCamera") { transform = { rotation = Quaternion.Euler(0, 90, 0) } }.AddComponent<Camera>();
            (_camera.orthographic, _camera.enabled, _camera.cullingMask) = (true, false, 1 << Layer);
            (_camera.clearFlags, _camera.backgroundColor) = (CameraClearFlags.SolidColor, Color.clear);
        }
        var texture = new RenderTexture(ImageSize, ImageSize);
        _camera.targetTexture = texture;
        PlaceCamera(_camera, item, position);
        _camera.Render();
        return texture;
    }
}
