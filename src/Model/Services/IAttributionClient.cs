namespace Kelthorn.Services;

/// <summary>Whoever finds out what has brought players to the game, and what they are worth.</summary>
public interface IAttributionClient
{
    void Initialize(string developerKey, string storeId);

    void Start();

    void StartAdRevenue();

    void SendEvent(string name, IReadOnlyDictionary<string, string> values);

    /// <param name="network">Whose advert it was.</param>
    void ReportAdRevenue(string network, double revenue, string currency, IReadOnlyDictionary<string, string> values);
}
