using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;

namespace Kelthorn.Tools.Online;

/// <summary>A program that runs beside this one, until it is killed.</summary>
internal sealed class ServerProcess : IDisposable
{
    /// <summary>From its own folder, where it is compiled ahead.</summary>
    private static readonly string program = Path.Combine(AppContext.BaseDirectory.Replace(Path.Combine("tools", "Online"), Path.Combine("src", "ServerApp")), "Kelthorn.ServerApp.dll");

    private readonly Process process;
    private long logged;

    private ServerProcess(Process process)
    {
        this.process = process;
        AppDomain.CurrentDomain.ProcessExit += OnExit;
    }

    public TimeSpan UsedTime
    {
        get
        {
            process.Refresh();
            return process.TotalProcessorTime;
        }
    }

    /// <summary>Bytes in the machine's memory.</summary>
    public long Memory
    {
        get
        {
            process.Refresh();
            return process.WorkingSet64;
        }
    }

    /// <summary>Letters that it has written.</summary>
    public long Logged => Volatile.Read(ref logged);

    public bool IsAlive => !process.HasExited;

    /// <summary>One that joins players.</summary>
    public static Task<ServerProcess> Serve(int port, params string[] more) => Start(port, "dotnet", [program, "--local", "--port", $"{port}", .. more]);

    /// <summary>One that has a single core of the machine.</summary>
    public static Task<ServerProcess> ServeOnOneCore(int port) => Start(port, "taskset", ["--cpu-list", "0", "dotnet", program, "--local", "--port", $"{port}", "--per-address", "1000000"]);

    /// <summary>One that may open only so many files, as on a machine that nobody has prepared.</summary>
    public static Task<ServerProcess> ServeWithFiles(int files, int port) => Start(port, "prlimit", [$"--nofile={files}", "dotnet", program, "--local", "--port", $"{port}"]);

    /// <summary>A Redis that keeps its data in a folder.</summary>
    public static Task<ServerProcess> Store(int port, string folder) =>
        Start(port, "redis-server", ["--port", $"{port}", "--bind", "127.0.0.1", "--dir", folder, "--appendonly", "yes", "--loglevel", "warning"]);

    /// <summary>Not one of those that the system gives to outgoing connections: while a server is away, somebody else's could take its port.</summary>
    public static int FreePort()
    {
        while (true)
        {
            using var listener = new TcpListener(IPAddress.Loopback, RandomNumberGenerator.GetInt32(15_000, 32_000));
            try
            {
                listener.Start();
                return ((IPEndPoint)listener.LocalEndpoint).Port;
            }
            catch (SocketException) { }
        }
    }

    /// <returns>Whether it ends by itself in this time.</returns>
    public async Task<bool> Ends(TimeSpan within)
    {
        var end = process.WaitForExitAsync();
        return await Task.WhenAny(end, Task.Delay(within)) == end;
    }

    /// <summary>Kills it without any warning.</summary>
    public void Dispose()
    {
        AppDomain.CurrentDomain.ProcessExit -= OnExit;
        if (!process.HasExited)
        {
            process.Kill();
            process.WaitForExit();
        }
        process.Dispose();
    }

    private void OnExit(object? sender, EventArgs e) => process.Kill();

    /// <returns>Once it answers at its port.</returns>
    private static async Task<ServerProcess> Start(int port, string program, string[] arguments)
    {
        var server = new ServerProcess(Process.Start(new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true, RedirectStandardError = true })!);
        server.process.OutputDataReceived += (_, line) => Interlocked.Add(ref server.logged, line.Data?.Length + 1 ?? 0);
        server.process.ErrorDataReceived += (_, line) => Interlocked.Add(ref server.logged, line.Data?.Length + 1 ?? 0);
        server.process.BeginOutputReadLine();
        server.process.BeginErrorReadLine();
        while (!await Answers(port))
        {
            if (server.process.HasExited) throw new InvalidOperationException($"{program} has ended with {server.process.ExitCode}.");
            await Task.Delay(50);
        }
        return server;
    }

    private static async Task<bool> Answers(int port)
    {
        using var client = new TcpClient();
        try
        {
            await client.ConnectAsync(IPAddress.Loopback, port);
            return true;
        }
        catch (SocketException) { return false; }
    }
}
