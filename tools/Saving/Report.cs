namespace Kelthorn.Tools.Saving;

/// <summary>What the killed games tell, a word and a number on each line.</summary>
internal static class Report
{
    /// <summary>How far the player has come; it only grows.</summary>
    public const string Loaded = "loaded", Saved = "saved", Failed = "failed";

    /// <summary>All that he has, as a number: at the start, and each time after something was given or paid.</summary>
    public const string Found = "found", Changed = "changed";

    public static void Say(string what, int number) => Console.Out.WriteLine($"{what} {number}");
}
