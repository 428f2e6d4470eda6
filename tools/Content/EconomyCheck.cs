using Kelthorn.Tools.Economy.Rules;

namespace Kelthorn.Tools.Content;

/// <summary>Checks that the game's settings and configs follow every economy <see cref="Rule"/>, from arrows to the shop.</summary>
public sealed class EconomyCheck(string content) : ICheck
{
    public string Name => "economy rules";

    public IEnumerable<Problem> Problems() =>
        Rule.All(content).Where(rule => !rule.IsFollowed).Select(rule => new Problem($"content/{rule.Location}", $"breaks a rule: {rule.Text}"));
}
