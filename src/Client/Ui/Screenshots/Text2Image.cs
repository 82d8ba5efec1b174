/*
 * Turns queued text requests into textures by photographing a temporary stage with its own camera.
 * Requests wait in a static queue, which the component, added to the UI manager's object on
 * demand, polls in Update. One coroutine at a time renders a request, saves a JPG copy and hands
 * the texture to the callback.
 */
using System.Collections;
using Client.Core;
using Client.Data;
using Client.Maps;

namespace Client.Ui;

/// <summary>Renders texts as images, one after another.</summary>
public sealed class Text2Image : SceneSingleton<Text2Image>
{
    private const string StageTemplate = "UI/text2image.template";
    private const int MaxSideLength = 4096;
    private const float MarginFactor = 1.1f;

    private static readonly Queue<(string Text, Action<Texture2D?>? Reply, int Width, int Height)> s_tasks = new();

    private bool _isBusy;

    /// <param name="uuid">Must not be empty, but has no other effect.</param>
    /// <param name="callback">Gets null at once for invalid arguments.</param>
    public static void AsyncGetTextImage(string? uuid, string? text, Action<Texture2D?>? callback, int width, int height)
    {
        if (width is < 1 or > MaxSideLength || height is < 1 or > MaxSideLength || string.IsNullOrEmpty(uuid))
        {
            callback?.Invoke(null);
            return;
        }
        // The queue is static, so a request can wait here before the component exists; null text
        // is rendered as empty.
        s_tasks.Enqueue((text ?? "", callback, width, height));
        if (ins is null)
        {
            UIMgr.EnsureInstance().gameObject.AddComponent<Text2Image>();
        }
    }

    protected override void Update()
    {
        if (!_isBusy && s_tasks.TryDequeue(out var task))
        {
            _isBusy = true;
            StartCoroutine(Render(task.Text, task.Reply, task.Width, task.Height));
        }
    }

    private IEnumerator Render(string text, Action<Texture2D?>? reply, int width, int height)
    {
        var stage = Template.Load(StageTemplate).Instantiate();
        var (content, camera) = (stage.GetComponentInChildren<TextMesh>()!, stage.GetComponentInChildren<Camera>(true)!);
        content.text = text;
        // Shrinks long texts to fit, with a small margin.
        var size = content.Measure().size * (MarginFactor / 2);
        // The orthographic size is half the visible height, so half the text's width is converted
        // by the aspect ratio. Text of 20 x 4 units in a 400 x 200 image needs max(2.2, 11 * 200 /
        // 400) = 5.5. The template's size is the minimum, so short texts aren't enlarged.
        camera.orthographicSize = Math.Max(camera.orthographicSize, Math.Max(size.y, size.x * height / width));
        yield return new WaitForEndOfFrame();
        var image = camera.RenderImage(width, height);
        DestroyImmediate(stage);
        // Cleared before the callback runs, so an exception there can't block the queue.
        _isBusy = false;
        LocalStorageBase.Try(() => AtomicFile.Write(
            Path.Combine(LocalStorageMapCaptureImage.ins.GetRootDirectory(), $"tmp{StaticData.uuid}_{width}_{height}.jpg"), image.EncodeToJPG()));
        if (reply is null)
        {
            // Without a callback nobody takes over the texture, so it is destroyed here; otherwise
            // the receiver owns it.
            Destroy(image);
        }
        else
        {
            reply(image);
        }
    }
}
