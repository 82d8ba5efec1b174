namespace Client.Data;

/// <summary>How a bot plays. The first record also says when all bots show which emotes.</summary>
public sealed partial class ConfigAI : ConfigBase
{
    public ConfigAIMainfest? config;
    public FacialInfoKVP? facialBehavior;

    /// <summary>The emotes for one occasion; an entry "0" means that the bot sometimes shows none.</summary>
    [Serializable]
    public sealed class FacialInfo : SerializableKVP<EFacialCondition, List<string>>;

    /// <summary>The emotes for all occasions.</summary>
    [Serializable]
    public sealed class FacialInfoKVP : SerializableDictionary<EFacialCondition, List<string>, FacialInfo>;
}
