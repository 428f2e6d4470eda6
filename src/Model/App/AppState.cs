using System.Reflection;

namespace Kelthorn.App;

/// <summary>What every storey may know of the application. Whoever knows it sets it.</summary>
public static class AppState
{
    /// <summary>Start-up is over, and the player's profile is there.</summary>
    public static bool IsGameStarted { get; internal set; }

    /// <summary>Something can be had for an advert.</summary>
    public static bool HasAdverts { get; internal set; }

    /// <summary>The program was started with everything that developers have beside the game.</summary>
    public static bool IsForDevelopers { get; internal set; }

    /// <summary>Who has another one isn't met online. That of developers is always another one.</summary>
    public static string Version => IsForDevelopers ? VersionNumber + "-dev" : VersionNumber;

    /// <summary>Only its numbers, without what follows a "+", "-" or "_".</summary>
    internal static string VersionNumber => field ??= WithoutSuffix(FullVersion.Split('+', '-')[0]);

    /// <summary>The build adds the commit behind a "+".</summary>
    internal static string FullVersion => typeof(AppState).Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion ?? "0.0";

    internal static string WithoutSuffix(string version) => version.IndexOf('_') is > 0 and var end ? version[..end] : version;
}
