using Kelthorn.App;

namespace Kelthorn.Services;

/// <summary>Will start the analytics backend; so far there is none.</summary>
public sealed class AnalyticsAppIntegration : IInitializableSystem
{
    public string SystemName => "AnalyticsAppIntegration";

    public bool IsInitialized { get; private set; }

    public void Initialize() => IsInitialized = true;
}
