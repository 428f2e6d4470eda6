namespace Kelthorn.Tools.Content.Texts;

/// <summary>
/// Each text is asked for, and what is asked for is there. A key stands between quotes in the game's code or in a setting, or it begins as one does that ends with an
/// underscore; others belong to the <see cref="TextFamilies"/>.
/// </summary>
public sealed class TextUseCheck(string content) : ICheck
{
    /// <summary>So many texts begin with it that it says nothing.</summary>
    private const string Common = "lbl_";

    private const string Description = "_descr";

    public string Name => "use of texts";

    public IEnumerable<Problem> Problems()
    {
        var names = QuotedName.All(content);
        var whole = names.Where(static it => it.IsWhole).Select(static it => it.Name).Concat(TextFamilies.Keys).ToHashSet(StringComparer.OrdinalIgnoreCase);
        string[] begun = [.. names.Select(static it => it.Name).Where(static name => name.EndsWith('_') && name != Common).Distinct()];
        var english = new TextTable(content, "En");
        return
        [
            .. english.Texts.Keys.Where(key => !IsAskedFor(key)).Select(key => english.ProblemOf(key, "is shown nowhere: see TextUseCheck")),
            .. names.Where(it => it.IsWhole && it.Name.StartsWith(Common, StringComparison.Ordinal) && !IsThere(it.Name)).Select(static it => new Problem(it.File, $"there is no text {it.Name}")).Distinct(),
        ];

        bool IsAskedFor(string key) => whole.Contains(key) || begun.Any(it => key.StartsWith(it, StringComparison.OrdinalIgnoreCase)) || (key.EndsWith(Description, StringComparison.Ordinal) && whole.Contains(key[..^Description.Length]));

        bool IsThere(string name) => english.Texts.ContainsKey(name) || english.Texts.Keys.Any(key => key.StartsWith(name.TrimEnd('_') + '_', StringComparison.OrdinalIgnoreCase));
    }
}
