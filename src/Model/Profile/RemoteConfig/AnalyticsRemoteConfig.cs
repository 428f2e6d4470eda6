namespace Kelthorn.Profile;

/// <summary>Analytics events that must not be sent, listed by backend.</summary>
public sealed record AnalyticsRemoteConfig(IReadOnlyList<AnalyticsMetric>? analytics);

/// <summary>Analytics events that must not be sent to one of the backends.</summary>
/// <param name="name">One of <see cref="RemoteConfigManager.AnalyticsBackends"/>. Upper and lower case don't matter.</param>
/// <param name="blacklist">Names of the events.</param>
public sealed record AnalyticsMetric(string? name, IReadOnlyList<string>? blacklist);
