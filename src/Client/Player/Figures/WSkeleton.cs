using Client.Data;

namespace Client.Player;

/// <summary>Stores where clothes are attached to a figure's skeleton, by body part.</summary>
public sealed class WSkeleton : ScriptBehaviour
{
    public SkeletonSlotKVP? m_Slot;
}

[Serializable]
public sealed class SkeletonSlot : SerializableKVP<string, Transform>;

[Serializable]
public sealed class SkeletonSlotKVP : SerializableDictionary<string, Transform, SkeletonSlot>;
