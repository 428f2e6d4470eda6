using Kelthorn.Sound;

namespace Kelthorn.Tools.Content;

/// <summary>
/// Checks that every sound effect and tune is used. Its full name must appear in quotes in the game's source code or in a settings file.
/// </summary>
public sealed class SoundCheck(string content) : ICheck
{
    public string Name => "sounds";

    public IEnumerable<Problem> Problems()
    {
        var bank = new SoundBank(Path.Combine(content, "Sounds"));
        var named = QuotedName.FindAll(content).Where(static it => it.IsComplete).Select(static it => it.Name).ToHashSet();
        return from name in bank.EffectNames.Concat(bank.TuneNames)
            where !name.Contains('.') && !named.Contains(name) // skips variants, such as "GameSceneTheme.Ice"
            select new Problem("content/Sounds", $"nothing plays {name}");
    }
}
