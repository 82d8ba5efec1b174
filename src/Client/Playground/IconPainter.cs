using Client.Data;
using Client.MapEditor;
using Client.MapObjects;
using Client.Maps;
using Client.Player;
using Client.Ui;

namespace Client.Playground;

/// <summary>
/// Renders the icons of all map pieces and weapons for the editor's palette, and those of all clothes for the wardrobe. Run it after changing their looks:
/// ./play --scene icons.
/// </summary>
public sealed class IconPainter : ScriptBehaviour
{
    private const int IconSize = 128;

    /// <summary>The wardrobe shows its icons larger.</summary>
    private const int SkinIconSize = 320;

    /// <summary>Several cells, as the pen draws them: a single one would look like the slab next to it in the palette.</summary>
    private static readonly (DecrateType Edges, float Up, float Left)[] s_groundCells =
    [
        (DecrateType.Bottom, 0, 0), (DecrateType.BottomLeft, 0, 1), (DecrateType.RightBottom, 0, -1),
        (DecrateType.Top, 1, 0), (DecrateType.LeftTop, 1, 1), (DecrateType.TopRight, 1, -1),
    ];

    [PlaygroundScene("icons", "Writes changed icons of map pieces, weapons and clothes into the content folder, and exits.")]
    public static void Build()
    {
        ResourcesMgr.EnsureLoaders();
        // Nearly the same images on every machine and in every run: otherwise unchanged ones would be written, too.
        QualitySettings.SetQualityLevel(QualitySettings.names.Length - 1);
        Time.captureFramerate = 60;
        Random.InitState(1);
        new GameObject("Icons").AddComponent<IconPainter>();
    }

    protected override void Start() => StartCoroutine(PaintAll());

    private System.Collections.IEnumerator PaintAll()
    {
        var camera = PlaygroundCamera.Create();
        camera.clearFlags = CameraClearFlags.SolidColor;
        camera.backgroundColor = Color.clear;
        camera.targetTexture = new RenderTexture(IconSize, IconSize);
        camera.enabled = false;
        yield return null;
        var container = new GameObject("Models");
        container.SetActive(false);
        var models = new PieceModels(container.transform);
        // Some pieces that no palette offers share an icon with another one.
        foreach (var component in GameConfig.instance.Rows<ComponentConfig>().DistinctBy(static row => row.icon))
        {
            if (models.GetModel(component.id) is not { gameObject: var model })
            {
                continue;
            }
            var piece = Instantiate(model);
            if (piece.GetComponent<GroundCell>() != null)
            {
                AddGroundCells(model, piece);
            }
            foreach (var visual in piece.GetComponentsInChildren<IVisualOnly>())
            {
                visual.Freeze();
            }
            yield return null;
            Paint(camera, piece, component.icon);
        }
        foreach (var weapon in WeaponNumbers.All())
        {
            var model = Template.Load($"Weapons/{weapon}/model.template").Instantiate();
            // A weapon that points up to the right fills a square best.
            model.transform.rotation = Quaternion.Euler(-30, 180, 0);
            yield return null;
            Paint(camera, model, $"weapon/{weapon}");
        }
        camera.targetTexture = new RenderTexture(SkinIconSize, SkinIconSize);
        foreach (var item in Wardrobe.All)
        {
            yield return PaintSkin(camera, item);
        }
        Application.Quit();
    }

    /// <summary>Adds cells around the first one, and gives all of them their edges.</summary>
    private static void AddGroundCells(GameObject model, GameObject first)
    {
        foreach (var (edges, up, left) in s_groundCells)
        {
            var cell = (up, left) == (0, 0) ? first : Instantiate(model, first.transform);
            cell.transform.position = first.transform.position + new Vector3(0, up, left);
            cell.GetComponent<GroundCell>()!.Show((int)edges);
        }
    }

    private static System.Collections.IEnumerator PaintSkin(Camera camera, SkinItem item)
    {
        var figure = SkinPictures.CreateFigure(item, color: 1);
        yield return new WaitForSeconds(0.5f);
        SkinPictures.PlaceCamera(camera, item, figure.transform.position);
        camera.Render();
        ContentImageWriter.Save(camera.targetTexture!, $"UI/Skins/{item.name}.png");
        DestroyImmediate(figure.gameObject);
    }

    private static void Paint(Camera camera, GameObject subject, string name)
    {
        PlaceCamera(camera, subject);
        foreach (var beam in subject.GetComponentsInChildren<LineRenderer>())
        {
            beam.enabled = false;
        }
        camera.Render();
        ContentImageWriter.Save(camera.targetTexture!, $"Map/Image/{name}.png");
        DestroyImmediate(subject);
    }

    private static void PlaceCamera(Camera camera, GameObject subject)
    {
        var total = default(Bounds?);
        // Beams and sparks reach far beyond the object itself.
        foreach (var renderer in subject.GetComponentsInChildren<Renderer>().Where(static part => part is not (LineRenderer or ParticleSystem)))
        {
            var box = renderer.bounds;
            if (total is { } before)
            {
                box.Encapsulate(before);
            }
            total = box;
        }
        var bounds = total ?? new Bounds(Vector3.zero, Vector3.one);
        camera.orthographicSize = MathF.Max(bounds.size.y, bounds.size.z) * 0.54f;
        camera.transform.position = new Vector3(-10000, bounds.center.y, bounds.center.z);
    }
}
