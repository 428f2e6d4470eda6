namespace Kelthorn.Tools.Content.Texts;

/// <summary>
/// Checks that the game uses every text, and that every text it uses exists. A text counts as used if its key appears in quotes in the
/// game's code or in a settings file. It also counts if the key starts with a quoted name that ends with an underscore, or if it belongs to
/// <see cref="TextFamilies"/>.
/// </summary>
public sealed class TextUseCheck(string content) : ICheck
{
    /// <summary>
    /// Prefix of most text keys. Ignored when it is quoted on its own, because nearly all texts would then count as used.
    /// </summary>
    private const string CommonPrefix = "lbl_";

    /// <summary>Suffix of the keys of item descriptions. A description counts as used if the key without this suffix is used.</summary>
    private const string DescriptionSuffix = "_descr";

    public string Name => "use of texts";

    public IEnumerable<Problem> Problems()
    {
        var names = QuotedName.FindAll(content);
        var usedKeys = names.Where(static it => it.IsComplete).Select(static it => it.Name)
            .Concat(TextFamilies.Keys)
            .ToHashSet(StringComparer.OrdinalIgnoreCase);
        string[] prefixes = [.. names.Select(static it => it.Name).Where(static name => name.EndsWith('_') && name != CommonPrefix).Distinct()];
        var english = new TextTable(content, "En");

        var keysInGame = names.Where(static it => it.IsComplete && it.Name.StartsWith(CommonPrefix, StringComparison.Ordinal));
        return
        [
            .. english.Texts.Keys.Where(key => !IsUsed(key)).Select(key => english.CreateProblem(key, "isn't used anywhere: see TextUseCheck")),
            .. keysInGame.Where(it => !Exists(it.Name)).Select(static it => new Problem(it.File, $"there is no text {it.Name}")).Distinct(),
        ];

        bool IsUsed(string key)
        {
            if (usedKeys.Contains(key) || prefixes.Any(prefix => key.StartsWith(prefix, StringComparison.OrdinalIgnoreCase)))
                return true;
            return key.EndsWith(DescriptionSuffix, StringComparison.Ordinal) && usedKeys.Contains(key[..^DescriptionSuffix.Length]);
        }

        bool Exists(string name) =>
            english.Texts.ContainsKey(name)
            || english.Texts.Keys.Any(key => key.StartsWith(name.TrimEnd('_') + '_', StringComparison.OrdinalIgnoreCase));
    }
}
