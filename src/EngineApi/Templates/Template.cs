namespace EngineApi;

/// <summary>
/// Scene objects described in a text file:
/// <code>
/// object Ball                  # a scene object; those indented below it are its children
///   layer: 10                  # its own settings: layer, tag, active, position, rotation, scale
///   position: 0 3 0
///   + Rigidbody                # a component, with its settings below it
///     mass: 2
///   + Follow
///     target: @Shadow          # another object of the file, by its path from the first object
///     stops: @Shadow; @Lamp    # a list, here or below with a "- " for each
///   object Shadow
///   use props/lamp.template as Lamp    # the first object of another file, under a name of its own
///     in Shade/Pin             # an object below it, to change its settings
///       position: 0 1 0
/// </code>
/// </summary>
public sealed class Template
{
    private static readonly Dictionary<string, Template> s_cache = [];

    private readonly TextTree _tree;
    private readonly ITemplateRules? _rules;
    private GameObject? _prototype;
    private bool _isCreatingPrototype;

    private Template(string path, TextTree tree, ITemplateRules? rules = null)
    {
        this.path = path;
        (_tree, _rules) = (tree, rules);
    }

    public string path { get; }

    /// <summary>The first object, to be cloned: it belongs to no scene and never runs.</summary>
    public GameObject prototype
    {
        get
        {
            if (_prototype == null)
            {
                if (_isCreatingPrototype)
                {
                    // Creating the objects would never end. Only the line that uses this file again fails.
                    throw new FormatException($"{path} uses itself");
                }
                _isCreatingPrototype = true;
                try
                {
                    // The prototypes of the game's own files are shared, so they belong to the game, whichever script needed them first.
                    _prototype = _rules is null ? Object.scriptContext.RunAs(creatorId: 0, creatorSandbox: null, CreatePrototype) : CreatePrototype();
                }
                finally
                {
                    _isCreatingPrototype = false;
                }
            }
            return _prototype;
        }
    }

    public static bool Exists(string path) => ContentFiles.Exists(path);

    /// <summary>Loads a template file once. If it is missing or broken, that is logged, and the template is empty.</summary>
    public static Template Load(string path)
    {
        if (!s_cache.TryGetValue(path, out var template))
        {
            s_cache[path] = template = Parse(path, ContentFiles.ReadText(path) ?? "");
        }
        return template;
    }

    /// <param name="rules">What the templates of plug-ins may contain; null for the game's own.</param>
    public static Template Parse(string path, string text, ITemplateRules? rules = null)
    {
        try
        {
            return new Template(path, TextTree.Parse(text), rules);
        }
        catch (TemplateException e)
        {
            Debug.LogError($"{path}, {e.Message}");
            return new Template(path, new TextTree("", 0));
        }
    }

    /// <summary>Empties the cache, so that changed files are read again.</summary>
    public static void ClearCache() => s_cache.Clear();

    /// <summary>Creates the file's objects in the active scene. Lines with errors are logged and skipped.</summary>
    public List<GameObject> Build() => new TemplateBuilder(path, _rules).Build(_tree);

    private GameObject CreatePrototype() =>
        Engine.current.scenes.CreateOutsideScenes(() => Build().FirstOrDefault() ?? new GameObject(Path.GetFileNameWithoutExtension(path)));

    /// <summary>Clones the first object.</summary>
    public GameObject Instantiate(Transform? parent = null) => Object.Instantiate(prototype, parent);
}
