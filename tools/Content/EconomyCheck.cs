using Kelthorn.Tools.Economy.Rules;

namespace Kelthorn.Tools.Content;

/// <summary>What the game relies on in its settings, from arrows to the shop.</summary>
public sealed class EconomyCheck(string content) : ICheck
{
    public string Name => "rules of the economy";

    public IEnumerable<Problem> Problems() =>
        Rule.All(content).Where(rule => !rule.IsKept).Select(rule => new Problem($"content/{rule.Place}", $"not kept: {rule.Text}"));
}
