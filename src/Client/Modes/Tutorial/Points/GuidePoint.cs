namespace Client.Modes;

/// <summary>An object in the tutorial's level that its steps refer to by a number.</summary>
public abstract class GuidePoint<T> : ScriptBehaviour where T : GuidePoint<T>
{
    private static readonly Dictionary<int, T> s_all = [];

    protected abstract int Id { get; }

    protected abstract string Kind { get; }

    protected static IEnumerable<T> All => s_all.Values.Where(static point => point != null);

    protected static T? Find(int id) => s_all.GetValueOrDefault(id).Alive();

    protected static void SetActive(int id, bool isActive) => Find(id)?.gameObject.SetActive(isActive);

    /// <summary>The first object with an id keeps it.</summary>
    protected override void Awake()
    {
        if (Find(Id) is not null)
        {
            Debug.LogError($"duplicate {Kind} id {Id}");
        }
        else
        {
            s_all[Id] = (T)this;
        }
    }

    protected override void OnDestroy()
    {
        if (ReferenceEquals(s_all.GetValueOrDefault(Id), this))
        {
            s_all.Remove(Id);
        }
    }
}
