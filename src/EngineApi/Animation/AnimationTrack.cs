namespace EngineApi;

/// <summary>An <see cref="AnimationChannel"/> that is playing on its object.</summary>
internal abstract class AnimationTrack(object owner)
{
    private static readonly Dictionary<string, string> s_transformNames = new()
    {
        // As in templates, these are relative to the parent.
        ["position"] = nameof(Transform.localPosition),
        ["rotation"] = nameof(Transform.localEulerAngles),
        ["scale"] = nameof(Transform.localScale),
    };

    protected object owner { get; } = owner;

    public bool isOwnerDestroyed => owner is Object obj && obj == null;

    /// <summary>Called when the animator enters the track's state.</summary>
    public abstract void Begin();

    /// <summary>The weight grows from 0 to 1 while the state is faded in.</summary>
    public abstract void Apply(float time, float weight);

    /// <summary>Null, with a warning in the log, if the object or its member doesn't exist or the keys don't fit.</summary>
    public static AnimationTrack? Make(AnimationChannel channel, Transform root)
    {
        try
        {
            return Make(channel.Member, channel.Keys, root.Find(channel.Path) ?? throw new FormatException($"there is no object {channel.Path}"));
        }
        catch (Exception e) when (e is FormatException or ArgumentException or OverflowException)
        {
            Debug.LogWarning($"{channel.Source}: {e.Message}", root);
            return null;
        }
    }

    private static AnimationTrack Make(string member, AnimationKeys keys, Transform target)
    {
        if (member == "active")
        {
            return new StepTrack(target.gameObject, keys, typeof(bool), static (obj, value) => ((GameObject)obj).SetActive((bool)value!));
        }
        var names = member.Split('.');
        Component component = target;
        if (target.GetComponent(names[0]) is { } named)
        {
            component = named;
            names = names[1..];
        }
        if (names.Length is not (1 or 2))
        {
            throw new FormatException($"\"{member}\" is not a valid member");
        }
        var name = component is Transform ? s_transformNames.GetValueOrDefault(names[0], names[0]) : names[0];
        if (AnimatedMember.Find(component.GetType(), name) is { } numericMember)
        {
            return new NumberTrack(component, numericMember, keys, names.Length == 2 ? names[1] : "", name == nameof(Transform.localEulerAngles));
        }
        return TemplateMembers.Find(component.GetType(), name) is { } other
            ? new StepTrack(component, keys, other.type, other.Set)
            : throw new FormatException($"{target.name} has no {member}");
    }
}
