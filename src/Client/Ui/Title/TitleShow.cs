using Client.Match;
using Client.Player;

namespace Client.Ui;

/// <summary>A few fighters drop from the sky and fight for a crown. Fighters who die or fall off the island are replaced.</summary>
public sealed class TitleShow : ScriptBehaviour
{
    private const float SkyHeight = 10;
    private const float MinHeight = -8;
    private const float HalfIslandWidth = 6;

    /// <summary>A crown beyond this distance has left the island for good, and is replaced.</summary>
    private const float CrownLimit = 9.5f;
    private const float SpawnInterval = 0.45f;
    private const float CenteringAcceleration = 1.2f;

    private static readonly Vector3 s_behindTheIsland = new(40, -3, 0);

    private readonly List<TitleFighter> _fighters = [];
    private Rigidbody? _crown;
    private float _secondsToSpawn = 0.6f;

    /// <summary>The template of the crown.</summary>
    public GameObject? crown { get; set; }

    public int fighterCount { get; set; } = 5;

    protected override void Start()
    {
        // Creating the first fighter takes a moment. Here it prolongs the still first frame of the intro video, instead of interrupting the video.
        DropFighter();
        PrewarmShaders();
    }

    protected override void Update()
    {
        _secondsToSpawn -= Time.deltaTime;
        if (_secondsToSpawn > 0)
        {
            return;
        }
        _secondsToSpawn = SpawnInterval;
        if (_crown == null || _crown.position.y < MinHeight || MathF.Abs(_crown.position.z) > CrownLimit)
        {
            DropCrown();
        }
        else if (_fighters.Find(static member => member.MustBeReplaced(MinHeight)) is { } gone)
        {
            _fighters.Remove(gone);
            Destroy(gone.gameObject);
        }
        else if (_fighters.Count < fighterCount)
        {
            DropFighter();
        }
    }

    protected override void FixedUpdate()
    {
        // Pushes the crown back to the middle: otherwise it would keep rolling off the island.
        if (_crown != null)
        {
            _crown.AddForce(new Vector3(0, 0, -_crown.position.z * CenteringAcceleration), ForceMode.Acceleration);
        }
    }

    /// <summary>
    /// Graphics drivers prepare each shader when it is first used, which takes a tenth of a second with software rendering: better here, behind the
    /// intro video, than when the first ghost of a match appears.
    /// </summary>
    private void PrewarmShaders()
    {
        if (Camera.main is not { } camera)
        {
            return;
        }
        var ghost = Template.Load("Effects/Battle/Effects_ghost.template").Instantiate(transform);
        var texture = new RenderTexture(8, 8, antiAliasing: QualitySettings.antiAliasing);
        (ghost.transform.position, camera.targetTexture) = (s_behindTheIsland, texture);
        camera.Render();
        camera.targetTexture = null;
        DestroyImmediate(texture);
        Destroy(ghost, 0.1f);
    }

    private Vector3 GetRandomSkyPosition() => new(0, SkyHeight, Random.Range(-HalfIslandWidth, HalfIslandWidth));

    private void DropCrown()
    {
        if (_crown != null)
        {
            Destroy(_crown.gameObject);
        }
        _crown = Instantiate(crown!, new Vector3(0, SkyHeight, 0), Quaternion.Euler(25, 0, 0)).GetComponent<Rigidbody>();
    }

    private void DropFighter()
    {
        var seat = Enumerable.Range(1, fighterCount).First(seat => !_fighters.Exists(member => member.Seat == seat));
        if (CharacterFactory.Create(seat) is not { } fighter)
        {
            return;
        }
        fighter.transform.position = GetRandomSkyPosition();
        fighter.info.base_info_colorId = (byte)seat;
        // The name only decides the outfit.
        fighter.Skin.Alive()?.Wear(Wardrobe.GetParts(Wardrobe.ChooseBotSkins($"Quarreler {seat}")));
        var member = fighter.gameObject.AddComponent<TitleFighter>();
        (member.Seat, member.GetCrown) = (seat, () => _crown == null ? null : _crown.transform);
        _fighters.Add(member);
    }
}
