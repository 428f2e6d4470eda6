using System.Text.RegularExpressions;
using Kelthorn.Sound;

namespace Kelthorn.Tools.Content;

/// <summary>Each sound and each tune is asked for: its whole name stands between quotes in the game's code or in a setting.</summary>
public sealed partial class SoundCheck(string content) : ICheck
{
    public string Name => "sounds";

    public IEnumerable<Problem> Problems()
    {
        string folder = Path.Combine(content, "Sounds");
        var bank = new SoundBank(folder);
        string[] files = [.. Directory.GetFiles(Repository.Source, "*.cs", SearchOption.AllDirectories), .. Directory.GetFiles(Path.Combine(content, "Settings"), "*.json", SearchOption.AllDirectories)];
        var named = files.AsParallel().SelectMany(static file => Quoted().Matches(File.ReadAllText(file)).Select(static match => match.Value)).ToHashSet();
        return from name in bank.Effects.Concat(bank.Music)
            where !name.Contains('.') && !named.Contains($"\"{name}\"")     // a tune's other colours go with it
            select new Problem("content/Sounds", $"nothing plays {name}");
    }

    [GeneratedRegex("\"\\w+\"")]
    private static partial Regex Quoted();
}
