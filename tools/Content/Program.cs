using Kelthorn.Tools;
using Kelthorn.Tools.Content;
using Kelthorn.Tools.Content.Texts;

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
        Console.WriteLine($"{problem.Place}: {problem.Text}");
        count++;
    }
    counts.Add($"{check.Name} {count}");
    all += count;
}
Console.WriteLine($"{(all == 0 ? "All well" : $"{all} problems")} ({string.Join(", ", counts)})");
return all == 0 ? 0 : 1;
