namespace Client.Net;

/// <summary>The average response time of the gateway's last responses, in milliseconds.</summary>
public static class AverageTimeSpan
{
    private const int SampleCount = 5;

    private static readonly Queue<long> s_spans = [];

    public static int LatencyMS { get; private set; }

    public static void Enquene(long ms)
    {
        while (s_spans.Count >= SampleCount)
        {
            s_spans.Dequeue();
        }
        s_spans.Enqueue(ms);
        LatencyMS = (int)(s_spans.Sum() / s_spans.Count);
    }

    public static int GetRecentAverageTimeSpan() => LatencyMS;
}
