namespace Kelthorn.Profile;

/// <summary>Which events are not reported, and to whom.</summary>
public sealed record AnalyticsRemoteConfig(IReadOnlyList<AnalyticsMetric>? analytics);

/// <param name="name">One of <see cref="RemoteConfigManager.AnalyticsBackends"/>, in any case.</param>
/// <param name="blacklist">Names of events.</param>
public sealed record AnalyticsMetric(string? name, IReadOnlyList<string>? blacklist);
