namespace Client.Community;

/// <summary>A list of objects in a template, each with a key by which it is found at any depth.</summary>
public sealed class PrefabConfig : ScriptBehaviour
{
    [Serializable]
    public sealed class LinkData
    {
        public string key { get; set; } = "";

        public GameObject? target { get; set; }
    }

    public LinkData[] links { get; set; } = [];

    public static GameObject? GetObj(GameObject owner, string key) =>
        owner.GetComponent<PrefabConfig>()?.links.FirstOrDefault(link => link.key == key)?.target;
}
