/*
 * Builds a developer page from a template, with a title for each service runner and a graph image
 * for the selected one. Create makes the page, and Show brings it up to date on each call: it adds
 * missing titles, then redraws the graph. A click only stores an index, which the next Show reads.
 */
using EngineApi.UI;

namespace ViviZoz.Framework;

/// <summary>Shows developers a list of the services; a click on one opens its graph.</summary>
internal sealed class ServiceOverlay : IDisposable
{
    private readonly GameObject _page;
    private readonly GameObject _titleTemplate;
    private readonly RawImage _graph;
    private readonly List<GameObject> _titles = [];
    private int _graphIndex = -1;

    private ServiceOverlay(GameObject page)
    {
        _page = page;
        _titleTemplate = page.transform.Find("List/Title")!.gameObject;
        _graph = page.transform.Find("List/Graph")!.GetComponent<RawImage>()!;
        Object.DontDestroyOnLoad(page);
    }

    public static ServiceOverlay Create() => new(Template.Load("UI/services.template").Instantiate());

    public void Dispose() => Object.Destroy(_page);

    public void Show(ServiceCenter center)
    {
        // The number of titles doubles as the index of the next runner: with 2 titles and 4
        // runners, this adds those at 2 and 3.
        while (_titles.Count < center._RunnerCount)
        {
            AddTitle(center._GetRunnerByIndex(_titles.Count)!.Service.Id, _titles.Count);
        }
        // The graph stays hidden unless the chosen runner exists, is ready and has a service that
        // implements IServiceGraph.
        var graph = center._GetRunnerByIndex(_graphIndex) is { _IsReady: true, Service: IServiceGraph selected } ? selected : null;
        _graph.gameObject.SetActive(graph is not null);
        if (graph is not null)
        {
            _graph.texture = graph.Draw();
            // Enlarged four times: a graph of 50 by 20 is shown at 200 by 80.
            _graph.rectTransform.sizeDelta = new Vector2(graph.Width, graph.Height) * 4;
        }
    }

    private void AddTitle(string id, int index)
    {
        var title = Object.Instantiate(_titleTemplate, _titleTemplate.transform.parent);
        title.SetActive(true);
        title.GetComponentInChildren<Text>()!.text = id;
        title.GetComponent<Button>()!.onClick?.AddListener(() =>
        {
            _graphIndex = index;
            _graph.transform.SetSiblingIndex(title.transform.GetSiblingIndex() + 1);
        });
        // The newest service is at the top of the list.
        title.transform.SetSiblingIndex(0);
        _titles.Add(title);
    }
}
