using System.Collections;
using Client.Multiplayer;

namespace Client.Player;

/// <summary>The crown on a character's head. A new one arrives with an effect.</summary>
public sealed class KingHead : ScriptBehaviour
{
    private const float ArrivalSeconds = 3.5f;

    /// <summary>The crowns and the effects with which they arrive: 1 is gold and 2 red, unlike in <see cref="KingType"/>, and 3 purple.</summary>
    public GameObject? img_king1;
    public GameObject? img_king2;
    public GameObject? img_king3;
    public GameObject? EffectKing1;
    public GameObject? EffectKing2;
    public GameObject? EffectKing3;

    private PlayerInfo _characterInfo = null!;
    private Transform _head = null!;
    private Coroutine? _effectTask;
    private KingType _shownType;
    private bool _isCelebrating;

    [NotCloned] public KingType kingType { get; private set; }

    /// <summary>Sets the crown that the fighter has earned. Dead fighters get no new one, and after the match nobody does.</summary>
    public void SetKing(KingType type)
    {
        if (type == kingType)
        {
            return;
        }
        if (_characterInfo.isNotAlive)
        {
            type = _characterInfo.king_type = KingType.None0;
        }
        kingType = type;
        UpdateCrown();
    }

    /// <summary>Winners wear a gold crown while they are cheered. Then they wear their own again, or after the match none.</summary>
    public void SetCelebrating(bool isCelebrating)
    {
        _isCelebrating = isCelebrating;
        UpdateCrown();
    }

    protected override void Awake()
    {
        _characterInfo = GetComponentInParent<PlayerInfo>(true)!;
        _characterInfo.CrownChanged += SetKing;
        _head = transform.root.GetComponentInChildren<TagPlayerHead>(true)!.transform;
        ShowOnly(null);
    }

    // The crown turns with the head, so that it doesn't seem to float. Winners who are cheered face the camera, and so does their crown.
    protected override void LateUpdate() => transform.rotation = _isCelebrating ? Quaternion.identity : _head.drawnRotation;

    protected override void OnDestroy() => _characterInfo.CrownChanged -= SetKing;

    private void UpdateCrown()
    {
        var type = _isCelebrating ? KingType.Gold2 : IMatch.IsOver ? KingType.None0 : kingType;
        if (type == _shownType)
        {
            return;
        }
        _shownType = type;
        StopCoroutine(_effectTask);
        _effectTask = null;
        ShowOnly(null);
        if (type != KingType.None0)
        {
            _effectTask = StartCoroutine(Appear(type));
        }
    }

    private IEnumerator Appear(KingType type)
    {
        var (effect, crown) = type switch
        {
            KingType.Red1 => (EffectKing2, img_king2),
            KingType.Gold2 => (EffectKing1, img_king1),
            _ => (EffectKing3, img_king3),
        };
        ShowOnly(effect);
        yield return new WaitForSeconds(ArrivalSeconds);
        ShowOnly(crown);
    }

    private void ShowOnly(GameObject? shown)
    {
        Show(img_king1);
        Show(img_king2);
        Show(img_king3);
        Show(EffectKing1);
        Show(EffectKing2);
        Show(EffectKing3);

        void Show(GameObject? image) => image?.SetActive(ReferenceEquals(image, shown));
    }
}
