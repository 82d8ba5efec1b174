using System.Collections;
using System.Globalization;
using Client.Data;

namespace Client.Ui;

/// <summary>Saves a screenshot of a part of the screen, and notifies the scripts whether it succeeded.</summary>
public sealed class ComponentScreenCapture : ScriptBehaviour
{
    /// <summary>Over all other panels.</summary>
    private const int TopSortingOrder = 10_000;

    private bool _isCapturing;

    public Transform? leftDownPoint;
    public Transform? RightUpPoint;

    /// <summary>The path of the last saved picture.</summary>
    public static string LastPicture { get; private set; } = "";

    /// <summary>The folder for screenshots, which is created if necessary.</summary>
    public static string GetScreenShotSaveDictionary()
    {
        var folder = Path.Combine(Application.persistentDataPath, "Screenshots");
        LocalStorageBase.Try(() => Directory.CreateDirectory(folder));
        return folder;
    }

    /// <summary>The local time in digits, without separators.</summary>
    public static string GetCurTime() => DateTime.Now.ToString("yyyyMdHms", CultureInfo.InvariantCulture);

    /// <summary>Writes an image to a new file; false if that fails.</summary>
    public static bool Save(Texture2D image)
    {
        var name = Path.Combine(GetScreenShotSaveDictionary(), "Screenshot_" + GetCurTime());
        var path = name + ".jpg";
        for (var i = 2; File.Exists(path); i++)
        {
            path = $"{name}_{i}.jpg";
        }
        if (!LocalStorageBase.Try(() => AtomicFile.Write(path, image.EncodeToJPG(90))))
        {
            return false;
        }
        LastPicture = path;
        return true;
    }

    public void StartCapture()
    {
        if (!_isCapturing && leftDownPoint != null && RightUpPoint != null)
        {
            StartCoroutine(Capture());
        }
    }

    protected override void Update()
    {
        if (Input.GetKeyDown(KeyCode.F12))
        {
            StartCapture();
        }
    }

    private IEnumerator Capture()
    {
        _isCapturing = true;
        var canvas = GetComponent<Canvas>();
        if (canvas != null)
        {
            (canvas.overrideSorting, canvas.sortingOrder) = (true, TopSortingOrder);
        }
        try
        {
            yield return new WaitForEndOfFrame();
        }
        finally
        {
            // Runs even if the panel closes meanwhile.
            if (canvas != null)
            {
                canvas.overrideSorting = false;
            }
            _isCapturing = false;
        }
        // The positions of UI elements are in pixels.
        var (low, high) = (leftDownPoint!.position, RightUpPoint!.position);
        var (x, y) = (Math.Max(0, (int)low.x), Math.Max(0, (int)low.y));
        var (width, height) = (Math.Min(Screen.width, (int)high.x) - x, Math.Min(Screen.height, (int)high.y) - y);
        var isSaved = false;
        if (width > 0 && height > 0)
        {
            var image = new Texture2D(width, height);
            image.ReadPixels(new Rect(x, y, width, height), 0, 0);
            isSaved = Save(image);
            Destroy(image);
        }
        Base.Events.ins.FireLua("ui", isSaved ? "ScreenCapture_Success" : "ScreenCapture_Fail");
    }
}
