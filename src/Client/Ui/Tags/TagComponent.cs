using Client.Core;
using Client.Data;
using EngineApi.UI;

namespace Client.Ui;

/// <summary>Shows short texts as colored tags that flow in lines, all at once or one after another. Scripts fill it and receive its clicks.</summary>
public sealed class TagComponent : ScriptBehaviour
{
    private static readonly Color s_fallbackColor = new(1, 1, 1, 0.15f);

    /// <summary>The template of all tags.</summary>
    public GameObject? m_prefab;

    /// <summary>The area, in the middle of its parent.</summary>
    public RectTransform? m_boundaryRT;

    /// <summary>The maximum number of lines; -1 for no limit.</summary>
    public int m_line = -1;

    /// <summary>The space between tags, and between lines.</summary>
    public Vector2 m_childMargin = new(20, 20);
    public Vector2 m_contentMargin = new(30, 28);
    public bool m_isNeedAni = true;

    /// <summary>Seconds from one tag's appearance to the next.</summary>
    public float m_Interal = 1;
    public bool m_IsCenter;

    /// <summary>Fills the area for tags with a color, to check the layout.</summary>
    public bool m_ShowBoundary;

    /// <summary>
    /// The position of the default tag, which is shown when there are no others; <see cref="Anchor.None"/> for no such tag. Only the center, the left and the
    /// upper left corner are supported.
    /// </summary>
    public Anchor m_defaultPos;
    public bool m_isDefaultTagBgHide = true;
    /// <summary>Gives the default tag a white background with text in <see cref="m_defaultColor"/>, instead of the first tag color with white text.</summary>
    public bool m_isUseDefineColor;
    public Color m_defaultColor = Color.white;
    public string m_defaultContent = "这家伙没有标签";

    private readonly List<TagCell> _cells = [];
    private readonly Queue<TagCell> _pendingTags = [];
    private List<TagData> _tags = [];
    private GameObject? _areaBackground;
    private Vector2 _area;
    private Vector2 _start;
    private float _timer;
    private VoidFunc1<int>? _clickCallback;
    private VoidFunc1<int>? _removeCallback;
    private VoidFunc1<int>? _finishedFillData;

    public enum Anchor
    {
        None,
        TopLeft,
        Top,
        TopRight,
        Right,
        RightBottom,
        Bottom,
        LeftBottom,
        Left,
        Center,
    }

    /// <summary>Adds a tag for the next <see cref="Show"/>.</summary>
    public void AddTag(int id, string tag, int colorInd) => _tags.Add(new(id, tag, GetColor(colorInd), Color.white));

    public void AddEventCallback(VoidFunc1<int>? clickCallback, VoidFunc1<int>? removeCallback) =>
        (_clickCallback, _removeCallback) = (clickCallback, removeCallback);

    /// <summary>The callback gets the number of tags that don't fit.</summary>
    public void AddFillDataCallback(VoidFunc1<int>? finishedFillData) => _finishedFillData = finishedFillData;

    /// <summary>Does nothing and is kept for scripts, which add tags by <see cref="AddTag"/>.</summary>
    public void SetData(List<string> datas)
    {
    }

    public void Show()
    {
        _pendingTags.Clear();
        _timer = 0;
        var tags = _tags;
        _tags = [];
        if (tags.Count > 0)
        {
            Fill(tags);
            return;
        }
        HideFrom(0);
        ShowDefault();
    }

    protected override void Awake()
    {
        if (m_prefab == null || m_boundaryRT == null)
        {
            Debug.LogError("A TagComponent needs m_prefab, the template of its tags, and m_boundaryRT, their area.");
            enabled = false;
            return;
        }
        m_prefab.SetActive(false);
        if (m_boundaryRT.anchoredPosition != Vector2.zero)
        {
            Debug.LogWarning("Boundary.anchoredPosition must be zero.");
            m_boundaryRT.anchoredPosition = Vector2.zero;
        }
        _area = m_boundaryRT.rect.size - 2 * m_contentMargin;
        _start = new Vector2(-_area.x / 2, _area.y / 2);
    }

    protected override void Update()
    {
        if (_pendingTags.Count == 0)
        {
            return;
        }
        _timer += Time.deltaTime;
        if (_timer >= m_Interal)
        {
            _timer -= m_Interal;
            _pendingTags.Dequeue().StartAni();
        }
    }

    protected override void OnDestroy() => (_clickCallback, _removeCallback, _finishedFillData) = (null, null, null);

    private static Color GetColor(int index) => ConfigLoader.ins?.GetConfig<ConfigTagColor>()?.GetColor(index) ?? s_fallbackColor;

    private void Fill(List<TagData> tags)
    {
        ShowRealBoundary();
        var x = _start.x;
        var y = _start.y;
        var width = 0f;
        var line = 0;
        var first = 0;
        var shown = 0;
        for (; shown < tags.Count; shown++)
        {
            var cell = GetOrCreateCell(shown);
            var cellWidth = cell.InitData(tags[shown], m_isNeedAni, _clickCallback, _removeCallback);
            if (_area.x < width + cellWidth)
            {
                CenterLine(first, shown, width);
                x = _start.x;
                y = cell.GetNextLineY(y, m_childMargin.y);
                width = 0;
                first = shown;
                line++;
            }
            if (m_line != -1 && line >= m_line)
            {
                break;
            }
            cell.SetAnchorPos(x, y);
            if (m_isNeedAni)
            {
                _pendingTags.Enqueue(cell);
            }
            x += cellWidth + m_childMargin.x;
            width += cellWidth + m_childMargin.x;
        }
        if (shown == tags.Count)
        {
            CenterLine(first, shown, width);
        }
        HideFrom(shown);
        _finishedFillData?.Invoke(tags.Count - shown);
    }

    /// <summary>Shows or hides the background of the area for tags: the boundary without its margin.</summary>
    private void ShowRealBoundary()
    {
        if (m_ShowBoundary && _areaBackground == null)
        {
            _areaBackground = new GameObject("real_boundary", typeof(RectTransform), typeof(Image)) { layer = gameObject.layer };
            var image = _areaBackground.GetComponent<Image>()!;
            (image.color, image.raycastTarget) = (Color.black, false);
            image.rectTransform.SetParent(m_boundaryRT!.parent, false);
            image.rectTransform.SetSiblingIndex(1);
            image.rectTransform.sizeDelta = _area;
        }
        if (_areaBackground != null)
        {
            _areaBackground.SetActive(m_ShowBoundary);
        }
    }

    private void CenterLine(int first, int end, float width)
    {
        for (var i = first; m_IsCenter && i < end; i++)
        {
            _cells[i].SetOffset((_area.x - width + m_childMargin.x) / 2);
        }
    }

    private void ShowDefault()
    {
        if (m_defaultPos == Anchor.None)
        {
            return;
        }
        var cell = GetOrCreateCell(0);
        cell.InitData(new(-1, Language.Translate(m_defaultContent), m_isUseDefineColor ? Color.white : GetColor(0),
            m_isUseDefineColor ? m_defaultColor : Color.white, m_isDefaultTagBgHide),
            false, null, null);
        switch (m_defaultPos)
        {
            case Anchor.Center:
                cell.RT.anchoredPosition = Vector2.zero;
                break;
            case Anchor.Left:
                cell.SetAnchorPosLeft(_start.x);
                break;
            case Anchor.TopLeft:
                cell.SetAnchorPos(_start.x, _start.y);
                break;
        }
    }

    private void HideFrom(int from)
    {
        for (var i = from; i < _cells.Count; i++)
        {
            _cells[i].OnHide();
        }
    }

    private TagCell GetOrCreateCell(int index)
    {
        if (index == _cells.Count)
        {
            _cells.Add(Instantiate(m_prefab!, m_prefab!.transform.parent).FetchComponent<TagCell>());
        }
        return _cells[index];
    }
}
