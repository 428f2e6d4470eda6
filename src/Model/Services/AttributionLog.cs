using System.Globalization;

namespace Kelthorn.Services;

/// <summary>Attribution client that only writes its events to the analytics file on the player's machine. Nothing is sent.</summary>
public sealed class AttributionLog : IAttributionClient
{
    public void Initialize(string developerKey, string storeId) { }

    public void Start() { }

    public void StartAdRevenue() { }

    public void SendEvent(string name, IReadOnlyDictionary<string, string> values) => AnalyticsAggregator.WriteToFile(name, values);

    public void ReportAdRevenue(string network, double revenue, string currency, IReadOnlyDictionary<string, string> values) =>
        AnalyticsAggregator.WriteToFile("ad_revenue", new Dictionary<string, string>(values)
        {
            ["network"] = network,
            ["revenue"] = revenue.ToString(CultureInfo.InvariantCulture),
            ["currency"] = currency,
        });
}
