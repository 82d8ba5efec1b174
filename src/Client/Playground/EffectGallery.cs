/*
 * Pages through battle effects, every four seconds or by key. Update picks the page and calls
 * Show, which destroys the previous page, restarts the timer and fills the new page through Add
 * and Label. Both record what they create in _shown; an object missing there would stay on later
 * pages. Page 0 holds the small effects, page n the entry n - 1 of the large ones. Build readies
 * the loaders first, since Add relies on EffectsLoader.ins.
 */
using Client.Data;

namespace Client.Playground;

/// <summary>Plays the effects of battles: first the small ones side by side, then each full-screen effect.</summary>
internal sealed class EffectGallery : ScriptBehaviour
{
    private const float SecondsPerPage = 4;
    private const float ColumnWidth = 5.9f;
    private const int Columns = 6;

    /// <summary>Those with a leading slash are outside of the folder for battle effects.</summary>
    private static readonly string[] s_small =
    [
        "Effects_revive", "Effects_defense", "Effects_ghost", "Death_score", "Effects_headshot",
        "Weapons/Effects_Bomb01", "Level/Puff", "Level/Splinters", "Effect_add_remove_obj", "result_count_down",
        "Effects_Evil_Missing", "Effects_Evil_Relive", "/oldres/Effects_Boss_bianshen", "Effects_BlackHole_loop", "parts/crown",
        "/Weapons/parts/flash", "/Weapons/parts/spark", "parts/confetti",
    ];

    private static readonly string[] s_large =
    [
        "Effects_NO1", "Effects_finish", "Effects_unfinished", "Effects_gameover", "count down_10", "Effects_Blackhole_warning", "Effects_BlackHole",
        "Ui_Effects_medal_L", "Ui_Effects_medal_R", "Ui_Effects_medal_M",
    ];

    private readonly List<GameObject> _shown = [];
    /// <summary>
    /// As no time is left at the start either, the first Update steps to page 0 unless the left
    /// arrow is pressed.
    /// </summary>
    private int _page = -1;
    private float _secondsLeft;

    [PlaygroundScene("effects", "All effects of battles, with their names; right and left turn the page, space repeats it.")]
    private static void Build()
    {
        ResourcesMgr.EnsureLoaders();
        // Replaces the raised position that Open chose, because the pages are laid out around y =
        // 0.
        DemoScene.Open(10, floorWidth: 0).transform.position = new Vector3(-10000, 0, 0);
        new GameObject("Effects").AddComponent<EffectGallery>();
    }

    protected override void Update()
    {
        _secondsLeft -= Time.deltaTime;
        var step = Input.GetKeyDown(KeyCode.LeftArrow) ? -1 : Input.GetKeyDown(KeyCode.RightArrow) || _secondsLeft <= 0 ? 1 : 0;
        if (step != 0 || Input.GetKeyDown(KeyCode.Space))
        {
            var pages = s_large.Length + 1;
            // Adding the page count avoids a negative remainder: with 11 pages, left on page 0
            // gives (0 - 1 + 11) % 11 = 10, the last page.
            _page = (_page + step + pages) % pages;
            Show();
        }
    }

    private void Show()
    {
        _shown.ForEach(old => Destroy(old));
        _shown.Clear();
        _secondsLeft = SecondsPerPage;
        if (_page == 0)
        {
            for (var i = 0; i < s_small.Length; i++)
            {
                // Rows fill from the left, the side of larger z. Entry 7 is in row 1, column 1, so
                // y = 0.6 and z = 1.5 * 5.9 = 8.85.
                var position = new Vector3(0, 6.6f - i / Columns * 6, ((Columns - 1) / 2f - i % Columns) * ColumnWidth);
                Label(s_small[i], position - new Vector3(0, 2.9f, 0));
                Add(s_small[i]).transform.position = position;
            }
            return;
        }
        var name = s_large[_page - 1];
        Label(name, new Vector3(0, -9, 0));
        var effect = Add(name);
        if (name.Contains("medal"))
        {
            // Medals come as two effects, the second with a 2 after its name, and both need the
            // same place.
            effect.transform.position = Add(name + "2").transform.position = new Vector3(-20, -5, 0);
        }
        if (effect.GetComponent<Animator>() is { } animator && animator.HasState("count down"))
        {
            animator.Play("count down");
        }
    }

    private GameObject Add(string name)
    {
        // The slash itself is cut off: "/Weapons/parts/flash" loads
        // "Weapons/parts/flash.template".
        var effect = name[0] == '/' ? Template.Load(name[1..] + ".template").Instantiate() : EffectsLoader.ins!.LoadBattle(name)!;
        _shown.Add(effect);
        if (name == "result_count_down")
        {
            effect.GetComponentInChildren<TextMesh>()!.text = "9";
            effect.GetComponent<Animator>()!.Play(name);
        }
        return effect;
    }

    private void Label(string text, Vector3 position)
    {
        var label = new GameObject("Label").AddComponent<TextMesh>();
        (label.text, label.characterSize, label.facesCamera) = (text[(text.LastIndexOf('/') + 1)..], 0.5f, true);
        label.transform.position = position;
        _shown.Add(label.gameObject);
    }
}
