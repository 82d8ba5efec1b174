using Client.Data;

namespace Client.Player;

/// <summary>
/// A piece of clothing that was made for the figures of the menus. Only updates bring such pieces, in a folder of <c>SkinShow</c> for the body part.
/// Otherwise figures wear the piece that fighters wear.
/// </summary>
internal readonly record struct FigureGarment(string Slot, GameObject Instance)
{
    private const string MainBone = "Bip01";

    /// <summary>Objects beside the main bone whose names end like this are bones, too, and aren't attached.</summary>
    private const string OtherBonesSuffix = "Bone";

    /// <summary>Tags the parts that take the player's color.</summary>
    private const string SkinTag = "DefaultSkin";

    public static FigureGarment? Load(WDressInfo info) =>
        Skin3dLoader.ins?.Load<GameObject>(info.Folder, $"{info.Folder}/{info.SkinId}.template", ignore_error: true) is { } template
            ? new(info.Slot, Object.Instantiate(template))
            : null;

    /// <summary>Attaches the piece, and returns the attached objects so that they can be removed again.</summary>
    /// <param name="restModel">The figure in its rest pose, for which pieces are made.</param>
    public List<GameObject> Attach(GameObject model, GameObject restModel, int skinColor, bool playsAnimation)
    {
        if (WPlayerMgr.GetMaterialBySkinColor(skinColor) is { } skin)
        {
            foreach (var renderer in Instance.GetComponentsInChildren<Renderer>(true).Where(static renderer => renderer.CompareTag(SkinTag)))
            {
                renderer.sharedMaterial = skin;
            }
        }
        if (Instance.transform.Find(MainBone) is { } bones)
        {
            return AttachToBones(model.transform, bones);
        }
        if (Instance.GetComponent<Animator>() is { } animator)
        {
            animator.enabled = playsAnimation;
        }
        AttachToMount(FindMount(model, Slot) ?? model.transform, FindMount(restModel, Slot) ?? restModel.transform);
        return [Instance];
    }

    /// <summary>For a piece with a skeleton of its own: moves the objects on its bones to the same bones of the figure.</summary>
    private List<GameObject> AttachToBones(Transform model, Transform bones)
    {
        var figureBones = model.GetComponentsInChildren<Transform>(true).DistinctBy(static bone => bone.name).ToDictionary(static bone => bone.name);
        var moves = Instance.transform.Cast<Transform>()
            .Where(static child => child.name != MainBone && !child.name.EndsWith(OtherBonesSuffix, StringComparison.Ordinal))
            .Select(child => (Child: child, Bone: model)).ToList();
        Collect(bones);
        foreach (var (child, bone) in moves)
        {
            child.SetParent(bone, false);
        }
        Object.DestroyImmediate(Instance);
        return moves.ConvertAll(static move => move.Child.gameObject);

        void Collect(Transform bone)
        {
            foreach (Transform child in bone)
            {
                if (figureBones.ContainsKey(child.name))
                {
                    Collect(child);
                }
                else
                {
                    moves.Add((child, figureBones.GetValueOrDefault(bone.name) ?? model));
                }
            }
        }
    }

    private void AttachToMount(Transform mount, Transform restMount)
    {
        var piece = Instance.transform;
        var position = restMount.InverseTransformPoint(piece.position);
        var rotation = Quaternion.Inverse(restMount.rotation) * piece.rotation;
        var scale = piece.localScale;
        var parentScale = restMount.lossyScale;
        piece.SetParent(mount, false);
        (piece.localPosition, piece.localRotation) = (position, rotation);
        piece.localScale = new(scale.x / parentScale.x, scale.y / parentScale.y, scale.z / parentScale.z);
    }

    private static Transform? FindMount(GameObject model, string slot) =>
        model.GetComponent<WSkeleton>()?.m_Slot?[slot].Alive()
        ?? (Enum.TryParse<SkinPartType>(slot, out var type) && model.GetComponent<CharacterSkin>()?.amounts is { } mounts && (int)type < mounts.Length
            ? mounts[(int)type].Alive() : null);
}
