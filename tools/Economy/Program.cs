/*
 * Runs one of four jobs chosen by the command line: trial duels, a simulation of many players,
 * writing the content files or checking them. Each job returns the exit code itself, so the code
 * after the switch runs only when no pattern has matched. Writing and checking share the default
 * folder, so a check straight after a write tests what was written.
 */
using System.Globalization;
using Kelthorn.Tools;
using Kelthorn.Tools.Economy.Duels;
using Kelthorn.Tools.Economy.Files;
using Kelthorn.Tools.Economy.Players;
using Kelthorn.Tools.Economy.Rules;

switch (args)
{
    case ["duel"]:
        new DuelTrial(Console.Out).Run();
        return 0;
    case ["play", .. var options]:
        float[] minutes = [.. options.Where(o => o != "adverts").Select(o => float.Parse(o, CultureInfo.InvariantCulture))];
        var habits = new Habits(WatchesAdverts: options.Contains("adverts"));
        // One number sets both limits, because it is the first and the last element: 10 gives 10
        // to 10, while 5 15 gives 5 to 15. Without numbers, the defaults of Habits stay.
        if (minutes.Length > 0) habits = habits with { MinMinutes = minutes[0], MaxMinutes = minutes[^1] };
        new Crowd(habits, Console.Out).Report();
        new Crowd(habits with { TakesOffers = true }, Console.Out).ReportOffers();
        return 0;
    case ["write"]:
        Write(Repository.Content);
        return 0;
    case ["write", var folder]:
        Write(folder);
        return 0;
    case ["check"]:
        return Check(Repository.Content);
    case ["check", var folder]:
        return Check(folder);
}
Console.Error.WriteLine("""
    duel                       duels between simulated archers: length, value of a level, arrows, bots
    play [from to] [adverts]   simulates 200 players for 180 days, with FROM to TO minutes of play a day
    write [folder]             writes the game's files, by default into content/
    check [folder]             checks the game's files, by default those in content/
    """);
return 1;

static void Write(string folder)
{
    // Builds the whole list first, so an exception during that step leaves the folder untouched.
    ContentFile[] files = [.. ContentFile.All()];
    foreach (var file in files)
    {
        string path = Path.Combine(folder, file.Path);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, file.Text);
    }
    Console.WriteLine($"Wrote {files.Length} files to {folder}. The game and its tests use them after the next build.");
}

static int Check(string folder)
{
    Rule[] rules = [.. Rule.All(folder)], broken = [.. rules.Where(r => !r.IsFollowed)];
    foreach (Rule rule in broken) Console.WriteLine($"{rule.Location}: broken rule: {rule.Text}");
    Console.WriteLine($"{rules.Length} rules, {broken.Length} broken");
    return broken.Length == 0 ? 0 : 1;
}
