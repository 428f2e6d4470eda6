using Kelthorn.Sound;

namespace Kelthorn.Tools.Content;

/// <summary>Each sound and each tune is asked for: its whole name stands between quotes in the game's code or in a setting.</summary>
public sealed class SoundCheck(string content) : ICheck
{
    public string Name => "sounds";

    public IEnumerable<Problem> Problems()
    {
        var bank = new SoundBank(Path.Combine(content, "Sounds"));
        var named = QuotedName.All(content).Where(static it => it.IsWhole).Select(static it => it.Name).ToHashSet();
        return from name in bank.Effects.Concat(bank.Music)
            where !name.Contains('.') && !named.Contains(name)          // a tune's other colours go with it
            select new Problem("content/Sounds", $"nothing plays {name}");
    }
}
