namespace Kelthorn.Services;

/// <summary>Client for an attribution service, which measures where players come from and how much revenue they bring.</summary>
public interface IAttributionClient
{
    void Initialize(string developerKey, string storeId);

    void Start();

    void StartAdRevenue();

    void SendEvent(string name, IReadOnlyDictionary<string, string> values);

    /// <summary>Reports the revenue from an advert.</summary>
    /// <param name="network">Name of the advertising network that supplied the advert.</param>
    /// <param name="revenue">Amount in the given currency.</param>
    /// <param name="currency">Currency code, such as "USD".</param>
    /// <param name="values">Additional fields of the report.</param>
    void ReportAdRevenue(string network, double revenue, string currency, IReadOnlyDictionary<string, string> values);
}
