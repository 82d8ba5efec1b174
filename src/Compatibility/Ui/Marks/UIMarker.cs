using EngineApi.UI;

namespace Client.Ui;

/// <summary>Marks an object that a panel's script uses, and finds out which kind of control it is.</summary>
public sealed class UIMarker : ScriptBehaviour
{
    /// <summary>Up to <see cref="VerticalLayoutGroupExt"/> these are indices in the list of types; subtypes of them start at 1001.</summary>
    public enum MarkerType
    {
        None = -1,
        InputField = 0,
        ScrollRect = 1,
        Button = 2,
        Toggle = 3,
        ToggleGroup = 4,
        Slider = 5,
        Dropdown = 6,
        GridLayoutGroup = 7,
        Image = 8,
        RawImage = 9,
        Text = 10,
        CanvasGroup = 11,
        VerticalLayoutGroup = 12,
        HorizontalLayoutGroup = 13,
        VerticalLayoutGroupExt = 14,
        DynamicInfinityItem = 15,
        DynamicInfinityListRenderer = 16,
        SubTypeStartIndex = 1000,
        LazyButton = 1001,
    }

    private static readonly Type[] _types =
    [
        typeof(InputField), typeof(ScrollRect), typeof(Button), typeof(Toggle), typeof(ToggleGroup), typeof(Slider), typeof(Dropdown),
        typeof(GridLayoutGroup), typeof(Image), typeof(RawImage), typeof(Text), typeof(CanvasGroup), typeof(VerticalLayoutGroup),
        typeof(HorizontalLayoutGroup), typeof(VerticalLayoutGroupExt),
    ];

    /// <summary>Subtypes of the types above.</summary>
    private static readonly Type[] _childtypes = [typeof(LazyButton)];

    /// <summary>A note for the panel's author.</summary>
    public string Brief { get; set; } = "描述";

    /// <summary>The type in the list that a number stands for; null for other numbers.</summary>
    public static Type? GetComponentType(int type) => type >= 0 && type < _types.Length ? _types[type] : null;

    /// <summary>Finds the first subtype in the list that derives from <paramref name="kind"/>.</summary>
    public static bool _IsAssignableFrom(Type kind, out Type? subtype)
    {
        subtype = Array.Find(_childtypes, kind.IsAssignableFrom);
        return subtype is not null;
    }

    public MarkerType GetMarkType()
    {
        for (var i = 0; i < _types.Length; i++)
        {
            if (_IsAssignableFrom(_types[i], out var subtype) && GetComponent(subtype!) != null)
            {
                return Enum.Parse<MarkerType>(subtype!.Name);
            }
            if (GetComponent(_types[i]) != null)
            {
                return (MarkerType)i;
            }
        }
        return MarkerType.None;
    }

    /// <summary>The script function for clicks on a button: OnClickClosePanel for "btn_close_panel". Empty for anything else.</summary>
    public string GetCustomTableKV()
    {
        if (GetComponent<Button>() == null)
        {
            return "";
        }
        var words = name.ToLowerInvariant()[Math.Min(3, name.Length)..].Split('_', StringSplitOptions.RemoveEmptyEntries);
        return "OnClick" + string.Concat(words.Select(static word => char.ToUpperInvariant(word[0]) + word[1..]));
    }
}
