using System.Reflection;

namespace Kelthorn.App;

/// <summary>Global application state that all projects can read. Each value is set by the project responsible for it.</summary>
public static class AppState
{
    /// <summary>Whether start-up has finished. The player's profile is available from then on.</summary>
    public static bool IsGameStarted { get; internal set; }

    /// <summary>Whether the game can show adverts and offer rewards for watching them.</summary>
    public static bool HasAdverts { get; internal set; }

    /// <summary>Whether the game was started with the developer tools.</summary>
    public static bool IsForDevelopers { get; internal set; }

    /// <summary>
    /// Game version. Online players are only matched with opponents on the same version. The developer tools append "-dev" to keep
    /// developers and players apart.
    /// </summary>
    public static string Version => IsForDevelopers ? VersionNumber + "-dev" : VersionNumber;

    /// <summary>Version number without any suffix, such as "1.0.0".</summary>
    internal static string VersionNumber => field ??= WithoutSuffix(FullVersion.Split('+', '-')[0]);

    /// <summary>Full version string, including all suffixes. In releases, it ends with "+" and the commit hash.</summary>
    internal static string FullVersion => typeof(AppState).Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion ?? "0.0";

    internal static string WithoutSuffix(string version) => version.IndexOf('_') is > 0 and var end ? version[..end] : version;
}
