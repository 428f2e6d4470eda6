using Kelthorn.Tools.Online;

const string usage = """
    dotnet run -c Release --project tools/Online --
      battles N SEED    N duels between two clients over a real service, a quarter of them over bad links; both players have to see the same
      battles one SEED  only the duel with this seed, turn by turn
      bend N SEED       N invalid messages, sent to games during their duels and to the service
      cheat N SEED      N duels against a player with a modified game, who must not gain anything from it
      kill              servers are killed while 200 duels are running; needs redis-server
      siege             one client attacks a server in every way for a minute while 100 duels are running
      load [DUELS]      how many duels a server can handle on one core, starting with this number
      load DUELS URL    how many duels your own servers can handle
      hold DUELS URL    duels on your own servers until you press Enter; update or kill the servers in the meantime
    """;

switch (args)
{
    case ["battles", "one", var seed] when int.TryParse(seed, out int only):
        return await BattleTrial.Run(1, only, isVerbose: true) ? 0 : 1;
    case ["battles", var many, var seed] when int.TryParse(many, out int battles) && int.TryParse(seed, out int first):
        return await BattleTrial.Run(battles, first, isVerbose: false) ? 0 : 1;
    case ["bend", var many, var seed] when int.TryParse(many, out int messages) && int.TryParse(seed, out int first):
        return await FuzzTrial.Run(messages, first) ? 0 : 1;
    case ["cheat", var many, var seed] when int.TryParse(many, out int duels) && int.TryParse(seed, out int first):
        return await CheatTrial.Run(duels, first) ? 0 : 1;
    case ["play"]:
        Duelist.PlayJobs();
        return 0;
    case ["kill"]:
        return await KillTrial.Run() ? 0 : 1;
    case ["siege"]:
        return await SiegeTrial.Run() ? 0 : 1;
    case ["load"]:
        return await LoadTrial.Run(1000) ? 0 : 1;
    case ["load", var duels] when int.TryParse(duels, out int first):
        return await LoadTrial.Run(first) ? 0 : 1;
    case ["load", var duels, var url] when int.TryParse(duels, out int first) && Uri.TryCreate(url, UriKind.Absolute, out var address):
        return await LoadTrial.Run(first, address) ? 0 : 1;
    case ["hold", var duels, var url] when int.TryParse(duels, out int count) && Uri.TryCreate(url, UriKind.Absolute, out var address):
        return await HoldTrial.Run(count, address) ? 0 : 1;
    default:
        Console.Error.WriteLine(usage);
        return 2;
}
