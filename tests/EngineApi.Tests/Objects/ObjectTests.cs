/*
 * Checks the engine's object model: parenting, lookup by name, path, tag or type, messages between
 * scripts, and destruction. The test framework creates a new instance per test, so a test starts
 * with its own host and Dispose shuts it down afterwards. Most steps take effect at once and are
 * asserted directly; frames are run only after destruction. MessageReceiver records what reaches
 * it, so its text shows both the receivers and the order of messages.
 */
namespace EngineApi.Tests;

public sealed class ObjectTests : IDisposable
{
    private readonly HeadlessHost _host = new();

    public void Dispose() => _host.Dispose();

    [Fact]
    public void SetParentKeepsWorldOrLocalPosition()
    {
        var parent = new GameObject("parent").transform;
        parent.SetPositionAndRotation(new Vector3(0, 5, 0), Quaternion.Euler(0, 90, 0));
        parent.localScale = Vector3.one * 2;
        var child = new GameObject("child").transform;
        child.position = new Vector3(1, 2, 3);

        // The parent is moved, turned and doubled in size, so keeping the world position takes a
        // new local position computed from all three.
        child.SetParent(parent);
        Assert.True((child.position - new Vector3(1, 2, 3)).magnitude < 1e-4f);
        parent.position += Vector3.up;
        Assert.True((child.position - new Vector3(1, 3, 3)).magnitude < 1e-4f);

        // With false the local values stay and now count as world values. The scale is 0.5 because
        // joining a parent of scale 2 had turned the child's 1 into 1 / 2.
        child.SetParent(null, false);
        Assert.Equal(child.localPosition, child.position);
        Assert.Equal(0.5f, child.localScale.x, 4);
    }

    [Fact]
    public void ObjectsAreFoundByNamePathTagAndType()
    {
        var root = new GameObject("Maps");
        var edge = new GameObject("Edge") { tag = "Death" };
        edge.transform.SetParent(root.transform);
        Assert.True(GameObject.Find("Maps/Edge") == edge);
        Assert.True(GameObject.Find("Edge") == edge);
        Assert.True(GameObject.FindWithTag("Death") == edge);
        Assert.True(root.transform.Find("Edge") == edge.transform);

        // Deactivating the root hides its child from Find, while the search by type still returns
        // it because of the argument true.
        root.SetActive(false);
        Assert.True(GameObject.Find("Edge") == null);
        Assert.Single(Object.FindObjectsOfType<Transform>(true), found => found == edge.transform);
    }

    private sealed class MessageReceiver : ScriptBehaviour
    {
        public string Received { get; private set; } = "";

        /// <summary>
        /// Found by its name although it is private. Appending makes a repeated or misplaced
        /// delivery visible in the text.
        /// </summary>
        private void Receive(string message) => Received += message;
    }

    [Fact]
    public void MessagesReachObjectParentsOrChildren()
    {
        var top = new GameObject().AddComponent<MessageReceiver>();
        var middle = new GameObject().AddComponent<MessageReceiver>();
        var low = new GameObject().AddComponent<MessageReceiver>();
        middle.transform.SetParent(top.transform);
        low.transform.SetParent(middle.transform);
        middle.SendMessage("Receive", "1");
        middle.SendMessageUpwards("Receive", "2");
        middle.BroadcastMessage("Receive", "3");
        Assert.Equal(("2", "123", "3"), (top.Received, middle.Received, low.Received));
    }

    [Fact]
    public void DestroyedObjectsAndTheirComponentsEqualNull()
    {
        var created = new GameObject();
        var messageReceiver = created.AddComponent<MessageReceiver>();
        Object.DestroyImmediate(created);
        // The C# references are still set; the comparison operators of the engine's objects make
        // them equal null.
        Assert.True(created == null && messageReceiver == null);
        Assert.False(messageReceiver != null);
        Object.Destroy(created);
        _host.RunFrames();
    }

    [Fact]
    public void ReferenceToDestroyedObjectKeepsNoOtherAlive()
    {
        var (kept, others) = DestroyTree();
        _host.RunFrames(3);
        GC.Collect();
        Assert.False(others.IsAlive);
        Assert.True(kept == null);

        // A separate function, so that the test's own locals hold only the leaf and a weak
        // reference when the collector runs.
        static (Transform Kept, WeakReference Others) DestroyTree()
        {
            var tree = new GameObject("tree");
            var (leaf, other) = (new GameObject("leaf").transform, new GameObject("other").AddComponent<BoxCollider>());
            leaf.SetParent(tree.transform);
            other.transform.SetParent(tree.transform);
            Object.DestroyImmediate(tree);
            return (leaf, new WeakReference(other));
        }
    }
}
