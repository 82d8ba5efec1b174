using Client.Data;

namespace Client.Player;

/// <summary>On a figure's skeleton: where the pieces of each body part are attached.</summary>
public sealed class WSkeleton : ScriptBehaviour
{
    public SkeletonSlotKVP? m_Slot;
}

[Serializable]
public sealed class SkeletonSlot : SerializableKVP<string, Transform>;

[Serializable]
public sealed class SkeletonSlotKVP : SerializableDictionary<string, Transform, SkeletonSlot>;
