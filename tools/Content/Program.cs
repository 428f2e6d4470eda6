using Kelthorn.Tools;
using Kelthorn.Tools.Content;
using Kelthorn.Tools.Content.Texts;

if (args is ["add", var key, "after", var neighbour])
{
    string keys = Path.Combine(Repository.Source, "../tools/Content/Texts/keys.csv");
    var wrong = new TextInserter(Repository.Content, keys).Add(key, neighbour, Lines());
    foreach (string problem in wrong) Console.Error.WriteLine(problem);
    Console.WriteLine(wrong.Count == 0 ? $"Added {key} after {neighbour} in all languages. Now run the check" : "Nothing was written");
    return wrong.Count == 0 ? 0 : 1;
}
if (args.Length > 0)
{
    Console.Error.WriteLine("usage: [add KEY after KEY], with one line of input per language, such as: Fr Une nouvelle flèche");
    return 2;
}

ICheck[] checks =
[
    new TextCheck(Repository.Content),
    new TextUseCheck(Repository.Content),
    new RecordCheck(Repository.Content),
    new SoundCheck(Repository.Content),
    new EconomyCheck(Repository.Content),
    new GeneratedFileCheck(Repository.Content),
    new UnreadCheck(Repository.Content),
];

List<string> counts = [];
int all = 0;
foreach (var check in checks)
{
    int count = 0;
    foreach (var problem in check.Problems())
    {
        Console.WriteLine($"{problem.Location}: {problem.Text}");
        count++;
    }
    counts.Add($"{check.Name} {count}");
    all += count;
}
Console.WriteLine($"{(all == 0 ? "No problems" : $"{all} problems")} ({string.Join(", ", counts)})");
return all == 0 ? 0 : 1;

static IEnumerable<string> Lines()
{
    // Files and pipes contain UTF-8, but on Windows, Console.In decodes them with the console's code page. That only works for typed text.
    using var lines = Console.IsInputRedirected ? new StreamReader(Console.OpenStandardInput()) : Console.In;
    while (lines.ReadLine() is { } line) yield return line;
}
