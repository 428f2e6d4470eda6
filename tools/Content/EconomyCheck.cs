using Kelthorn.Tools.Economy.Rules;

namespace Kelthorn.Tools.Content;

/// <summary>Checks the rules that the game's economy relies on, from arrows to the shop.</summary>
public sealed class EconomyCheck(string content) : ICheck
{
    public string Name => "economy rules";

    public IEnumerable<Problem> Problems() =>
        Rule.All(content).Where(rule => !rule.IsFollowed).Select(rule => new Problem($"content/{rule.Location}", $"breaks a rule: {rule.Text}"));
}
