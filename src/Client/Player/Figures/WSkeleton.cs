using Client.Data;

namespace Client.Player;

/// <summary>Stores where the pieces of each body part are attached to a figure's skeleton.</summary>
public sealed class WSkeleton : ScriptBehaviour
{
    public SkeletonSlotKVP? m_Slot;
}

[Serializable]
public sealed class SkeletonSlot : SerializableKVP<string, Transform>;

[Serializable]
public sealed class SkeletonSlotKVP : SerializableDictionary<string, Transform, SkeletonSlot>;
