namespace Kelthorn.Profile;

/// <summary>Blacklists of analytics events that must not be sent, one for each analytics backend. Part of the remote config.</summary>
public sealed record AnalyticsRemoteConfig(IReadOnlyList<AnalyticsMetric>? analytics);

/// <summary>Blacklist of analytics events for a single backend.</summary>
/// <param name="name">One of <see cref="RemoteConfigManager.AnalyticsBackends"/>, case-insensitive.</param>
/// <param name="blacklist">Names of the events that must not be sent.</param>
public sealed record AnalyticsMetric(string? name, IReadOnlyList<string>? blacklist);
