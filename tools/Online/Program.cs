using Kelthorn.Tools.Online;

const string usage = """
    dotnet run -c Release --project tools/Online --
      battles N SEED    pairs of games duel over a real service, a quarter of them over bad links, and have to agree at each turn
      battles one SEED  only that duel, turn by turn
      bend N SEED       so many wrong messages come to games in their duels and to the service
      cheat N SEED      so many duels against a player with a changed game, who must get nothing out of it
      kill              servers die while 200 duels are going on; needs redis-server
      siege             one client attacks a server in every way for a minute while 100 duels are going on
      load [DUELS]      how many duels one core of a server carries, from so many on
      load DUELS URL    how many your own servers carry
      hold DUELS URL    so many duels at your own servers until you press Enter: update or kill them meanwhile
    """;

switch (args)
{
    case ["battles", "one", var seed] when int.TryParse(seed, out int only): return await BattleTrial.Run(1, only, isTold: true) ? 0 : 1;
    case ["battles", var many, var seed] when int.TryParse(many, out int battles) && int.TryParse(seed, out int first): return await BattleTrial.Run(battles, first, isTold: false) ? 0 : 1;
    case ["bend", var many, var seed] when int.TryParse(many, out int messages) && int.TryParse(seed, out int first): return await BendTrial.Run(messages, first) ? 0 : 1;
    case ["cheat", var many, var seed] when int.TryParse(many, out int duels) && int.TryParse(seed, out int first): return await CheatTrial.Run(duels, first) ? 0 : 1;
    case ["play"]:
        Duelist.Serve();
        return 0;
    case ["kill"]: return await KillTrial.Run() ? 0 : 1;
    case ["siege"]: return await SiegeTrial.Run() ? 0 : 1;
    case ["load"]: return await LoadTrial.Run(1000) ? 0 : 1;
    case ["load", var duels] when int.TryParse(duels, out int first): return await LoadTrial.Run(first) ? 0 : 1;
    case ["load", var duels, var url] when int.TryParse(duels, out int first) && Uri.TryCreate(url, UriKind.Absolute, out var address): return await LoadTrial.Run(first, address) ? 0 : 1;
    case ["hold", var duels, var url] when int.TryParse(duels, out int count) && Uri.TryCreate(url, UriKind.Absolute, out var address): return await HoldTrial.Run(count, address) ? 0 : 1;
    default:
        Console.Error.WriteLine(usage);
        return 2;
}
