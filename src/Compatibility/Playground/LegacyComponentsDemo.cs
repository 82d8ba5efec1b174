/*
 * Builds a scene that shows two older components: a ServiceCenter with its graph switched on, and
 * a RoButton that counts. Build creates an event system for each of the two frameworks first, then
 * the services, then the counter.
 */
using Client.Core.Legacy;
using EngineApi.UI;
using ViviZoz.Framework;
using ViviZoz.Service.ByteStorage;

namespace Client.Playground;

/// <summary>Components that older scenes may contain.</summary>
public static class LegacyComponentsDemo
{
    [PlaygroundScene("older", "A list of services (click on one), and a button that counts while the pointer is over it.")]
    public static void Build()
    {
        DemoScene.Open(floorWidth: 0);
        new GameObject("Events").AddComponent<EngineApi.EventSystems.EventSystem>();
        // The event system of the older framework; the one above is for the screen.
        new GameObject("Pump").AddComponent<EventSystem>();
        new GameObject("Services", typeof(ByteStorageInstaller)).AddComponent<ServiceCenter>().ShowGraph = true;
        AddCounter();
    }

    private static void AddCounter()
    {
        var screen = new GameObject("Screen", typeof(Canvas), typeof(CanvasScaler), typeof(GraphicRaycaster)).transform;
        var buttonObject = Template.Load("UI/button.template").Instantiate(screen);
        // Destroy would only take effect at the end of the frame, and the old Button would still
        // be there when RoButton is added.
        Object.DestroyImmediate(buttonObject.GetComponent<Button>());
        var (button, text, count) = (buttonObject.AddComponent<RoButton>(), buttonObject.GetComponentInChildren<Text>()!, 0);
        text.text = "0";
        // The handler captures count, which therefore lives on between calls; the first call shows
        // 1.
        button.onTouchLong = () => text.text = (++count).ToString(System.Globalization.CultureInfo.InvariantCulture);
    }
}
