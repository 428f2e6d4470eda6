namespace Kelthorn.Tools.Saving;

/// <summary>Report lines that a game prints for <see cref="KillTrial"/>. Each line consists of a keyword and a number.</summary>
internal static class Report
{
    /// <summary>Keyword for the player's progress right after loading the save.</summary>
    public const string Loaded = "loaded";

    /// <summary>Keyword for a successful save. The number is the minimum progress that the save contains.</summary>
    public const string Saved = "saved";

    /// <summary>Keyword for a failed save.</summary>
    public const string Failed = "failed";

    /// <summary>Keyword for a hash of the player's state right after loading the save.</summary>
    public const string Found = "found";

    /// <summary>Keyword for a hash of the player's state after a purchase or reward.</summary>
    public const string Changed = "changed";

    public static void Send(string keyword, int number) => Console.Out.WriteLine($"{keyword} {number}");
}
