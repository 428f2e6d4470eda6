/*
 * Turns a call on a marker interface into a GameLogger call with a fixed channel. The receiver
 * only lets the compiler find the method; its value is never read, so the log line doesn't show
 * which object sent it. Apart from LogTagged, the methods pass the message to GameLogger.Log,
 * which raises LogMessageReceived synchronously on the caller's thread. Without a subscriber the
 * message is dropped. Methods with a level parameter default to LogLevel.Log, and the others fix
 * the level themselves.
 */
using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>
/// Logging shortcuts for classes that implement a channel's marker interface. For example, an <see cref="ICloudLogger"/> can call
/// <c>this.LogCloud("...")</c>.
/// </summary>
public static class LogChannels
{
    /// <summary>
    /// The channel's enum name becomes part of the text: LogDebug("x") yields "morvek::$t:#Debug#
    /// x". Renaming a LogChannel member therefore changes the log lines.
    /// </summary>
    public static void LogDebug(this IDebugLogger _, string message, LogLevel level = LogLevel.Log) => GameLogger.Log(message, LogChannel.Debug, level);

    /// <summary>
    /// Same result as LogDebug with LogLevel.Error. A subscribed LogOutput adds such lines to its
    /// ErrorCount.
    /// </summary>
    public static void LogDebugError(this IDebugLogger _, string message) => GameLogger.Log(message, LogChannel.Debug, LogLevel.Error);

    /// <summary>
    /// Has no level parameter, so a bot message at another level has to go through GameLogger
    /// directly.
    /// </summary>
    public static void LogBot(this IBotLogger _, string message) => GameLogger.Log(message, LogChannel.Bot, LogLevel.Log);

    public static void LogService(this IServiceLogger _, string message) => GameLogger.Log(message, LogChannel.Service, LogLevel.Log);

    /// <summary>
    /// The interpolated message is built before the call, so its cost arises even when nobody
    /// listens to the log.
    /// </summary>
    public static void LogCloud(this ICloudLogger _, string message) => GameLogger.Log(message, LogChannel.Cloud, LogLevel.Log);

    public static void LogCloudError(this ICloudLogger _, string message) => GameLogger.Log(message, LogChannel.Cloud, LogLevel.Error);

    public static void LogMatchmaking(this IMatchmakingLogger _, string message) => GameLogger.Log(message, LogChannel.Matchmaking, LogLevel.Log);

    /// <summary>
    /// This channel has no separate error method; callers pass LogLevel.Error as the second
    /// argument instead.
    /// </summary>
    public static void LogRewards(this IRewardsLogger _, string message, LogLevel level = LogLevel.Log) => GameLogger.Log(message, LogChannel.Rewards, level);

    public static void LogServer(this IServerLogger _, string message, LogLevel level = LogLevel.Log) => GameLogger.Log(message, LogChannel.Server, level);

    public static void LogPersistent(this IPersistentLogger _, string message, LogLevel level = LogLevel.Log) =>
        GameLogger.Log(message, LogChannel.Persistent, level);

    /// <summary>
    /// Takes another route than the methods around it: GameLogger.LogTagged hands the value to
    /// DebugLogUtils.Watch, which writes to the engine's log instead of raising LogMessageReceived.
    /// The channel name serves as a prefix of the tag, so name "slot" with value "3" starts the
    /// entry with "Persistent.slot : 3".
    /// </summary>
    public static void LogTagged(this IPersistentLogger _, string name, string value) => GameLogger.LogTagged($"{LogChannel.Persistent}.{name}", value);

    /// <summary>
    /// Same output as the overload for IPersistentLogger, but this interface doesn't bring
    /// LogTagged with it. A class that implements both interfaces can't call this.LogPersistent,
    /// because the compiler finds the two overloads ambiguous.
    /// </summary>
    public static void LogPersistent(this IPersistentPlainLogger _, string message, LogLevel level = LogLevel.Log) =>
        GameLogger.Log(message, LogChannel.Persistent, level);

    public static void LogAnalytics(this IAnalyticsLogger _, string message, LogLevel level = LogLevel.Log) =>
        GameLogger.Log(message, LogChannel.Analytics, level);

    public static void LogAnalyticsError(this IAnalyticsLogger _, string message) => GameLogger.Log(message, LogChannel.Analytics, LogLevel.Error);

    public static void LogInGameOffers(this IInGameOffersLogger _, string message, LogLevel level = LogLevel.Log) =>
        GameLogger.Log(message, LogChannel.InGameOffers, level);

    /// <summary>
    /// Warnings keep their own level in the line but don't raise LogOutput.ErrorCount, which counts
    /// only errors and exceptions.
    /// </summary>
    public static void LogInGameOffersWarning(this IInGameOffersLogger _, string message) => GameLogger.Log(message, LogChannel.InGameOffers, LogLevel.Warning);

    public static void LogInGameOffersError(this IInGameOffersLogger _, string message) => GameLogger.Log(message, LogChannel.InGameOffers, LogLevel.Error);

    public static void LogEnvironment(this IEnvironmentLogger _, string message, LogLevel level = LogLevel.Log) =>
        GameLogger.Log(message, LogChannel.Environment, level);

    public static void LogEnvironmentError(this IEnvironmentLogger _, string message) => GameLogger.Log(message, LogChannel.Environment, LogLevel.Error);

    public static void LogCustomization(this ICustomizationLogger _, string message, LogLevel level = LogLevel.Log) =>
        GameLogger.Log(message, LogChannel.Customization, level);

    public static void LogCustomizationError(this ICustomizationLogger _, string message) => GameLogger.Log(message, LogChannel.Customization, LogLevel.Error);

    /// <summary>
    /// The default level is compiled into each caller, so changing it here takes effect only in
    /// callers that are rebuilt.
    /// </summary>
    public static void LogMigration(this IMigrationLogger _, string message, LogLevel level = LogLevel.Log) =>
        GameLogger.Log(message, LogChannel.Migration, level);

    public static void LogRemoteConfig(this IRemoteConfigLogger _, string message, LogLevel level = LogLevel.Log) =>
        GameLogger.Log(message, LogChannel.RemoteConfig, level);

    public static void LogRemoteConfigError(this IRemoteConfigLogger _, string message) => GameLogger.Log(message, LogChannel.RemoteConfig, LogLevel.Error);

    public static void LogAdvertising(this IAdvertisingLogger _, string message, LogLevel level = LogLevel.Log) =>
        GameLogger.Log(message, LogChannel.Advertising, level);

    public static void LogAdvertisingWarning(this IAdvertisingLogger _, string message) => GameLogger.Log(message, LogChannel.Advertising, LogLevel.Warning);

    public static void LogAdvertisingError(this IAdvertisingLogger _, string message) => GameLogger.Log(message, LogChannel.Advertising, LogLevel.Error);

    /// <summary>
    /// Messages sent before anything subscribes to LogMessageReceived are lost, not queued, which
    /// matters most for this channel during start-up.
    /// </summary>
    public static void LogSystemInitialization(this ISystemInitializationLogger _, string message, LogLevel level = LogLevel.Log) =>
        GameLogger.Log(message, LogChannel.SystemInitialization, level);

    public static void LogSystemInitializationError(this ISystemInitializationLogger _, string message) =>
        GameLogger.Log(message, LogChannel.SystemInitialization, LogLevel.Error);

    public static void LogArcheryGameplay(this IArcheryGameplayLogger _, string message, LogLevel level = LogLevel.Log) =>
        GameLogger.Log(message, LogChannel.ArcheryGameplay, level);

    public static void LogArcheryGameplayWarning(this IArcheryGameplayLogger _, string message) =>
        GameLogger.Log(message, LogChannel.ArcheryGameplay, LogLevel.Warning);

    public static void LogArcheryGameplayError(this IArcheryGameplayLogger _, string message) =>
        GameLogger.Log(message, LogChannel.ArcheryGameplay, LogLevel.Error);
}

/// <summary>
/// The interfaces from here on have no members. Implementing one only makes the matching shortcuts
/// available, and a class can implement several to write to several channels.
/// </summary>
public interface IDebugLogger;
public interface IBotLogger;
public interface IServiceLogger;
public interface ICloudLogger;
public interface IMatchmakingLogger;
public interface IRewardsLogger;
public interface IServerLogger;
public interface IPersistentLogger;
public interface IPersistentPlainLogger;
public interface IAnalyticsLogger;
public interface IInGameOffersLogger;
public interface IEnvironmentLogger;
public interface ICustomizationLogger;
public interface IMigrationLogger;
public interface IRemoteConfigLogger;
public interface IAdvertisingLogger;
public interface ISystemInitializationLogger;
public interface IArcheryGameplayLogger;
