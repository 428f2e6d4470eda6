using Kelthorn.Tools.Saving;

const string usage = """
    dotnet run -c Release --project tools/Saving -- TIMES [FOLDER] [--levels] [--full]

    Starts a game that opens chests, buys things and saves without pause, kills it at a random moment, and looks whether the next one finds all that was reported as
    saved, and each chest either shut or with all that was in it, and each thing either paid and there or neither.
      FOLDER    where it saves; a temporary folder if there is none
      --levels  the game fetches from the map what levels bring instead, and each of them has to be found either there or with the player
      --full    keeps the disk of FOLDER full, so that most saves fail. It has to be a small one of its own: mount -t tmpfs -o size=1m tmpfs FOLDER
    """;

if (args is [Player.Command, var place]) return Player.Play(place);
if (args is [Climber.Command, var map]) return Climber.Play(map);

bool isFull = args.Contains("--full");
string player = args.Contains("--levels") ? Climber.Command : Player.Command;
string[] others = [.. args.Except(["--full", "--levels"])];
if (others.Length is < 1 or > 2 || !int.TryParse(others[0], out int times) || (isFull && others.Length < 2))
{
    Console.Error.WriteLine(usage);
    return 2;
}

string folder = others.Length == 2 ? others[1] : Directory.CreateTempSubdirectory("kelthorn-saving-").FullName;
var trial = new KillTrial(player, folder, isFull ? new Ballast(folder) : null);
bool isWell = trial.Run(times);
Console.WriteLine(trial);
if (others.Length < 2) Directory.Delete(folder, recursive: true);
return isWell ? 0 : 1;
