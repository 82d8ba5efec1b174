using Client.Data;

namespace Client.Player;

/// <summary>Stores where clothes are attached to a figure's skeleton, by body part. Our own skeleton has a <see cref="CharacterSkin"/> instead.</summary>
public sealed class WSkeleton : ScriptBehaviour
{
    public SkeletonSlotKVP? m_Slot;
}

/// <summary>A body part, and where its clothes are attached.</summary>
[Serializable]
public sealed class SkeletonSlot : SerializableKVP<string, Transform>;

/// <summary>All slots by body part, not a single pair.</summary>
[Serializable]
public sealed class SkeletonSlotKVP : SerializableDictionary<string, Transform, SkeletonSlot>;
